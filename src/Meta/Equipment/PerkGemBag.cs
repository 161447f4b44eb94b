using Nexarch.Domain.Model.StackableItems;

namespace Tharn.Meta;

/// <summary>The colour of a gem that a perk can hold.</summary>
public enum PerkGemKind { Red, Green, Blue }

/// <summary>Names the gems that players hold by count: "gem_blue_3".</summary>
public static class PerkGemBag
{
    public static StackableItemId GemId(PerkGemKind kind, int size) => StackableItemId.ValueOf($"gem_{kind}_{size}".ToLowerInvariant());

    public static bool TryDeconstructId(StackableItemId id, out PerkGemKind kind, out byte size)
    {
        (kind, size) = (default, default);
        if (id.Value.Split('_') is not ["gem", var kindName, var sizeText]) return false;

        kind = Enum.Parse<PerkGemKind>(kindName, ignoreCase: true);
        size = byte.Parse(sizeText);
        return true;
    }
}
