/*
 * Ties a perk item to its creature, and reads which gem is inserted in a raw item. GetInsertedGem
 * is static and needs only the ItemUnion, not a Perk.
 */
namespace Tharn.Meta;

/// <summary>A creature's perk, which can hold one gem.</summary>
public sealed class Perk : Entity<Perk>, IPartOfTharn
{
    public const string PerkItemType = "perk";

    private static readonly BundlePath GemKindAttr = "gem/kind";
    private static readonly BundlePath GemSizeAttr = "gem/size";

    public Perk(ITharnCatalog catalog, TharnInventory inventory, Option<ItemUnion> item, Tharn tharn, PerkDescription description)
        : base(PerkItemType, description.Id, item, catalog, inventory) =>
        Tharn = AddComponent(new PartOfTharnComponent<Perk>(this, tharn.Id));

    public IPartOfTharnComponent Tharn { get; }

    public static bool GetInsertedGem(ItemUnion rawPerk, out PerkGemKind gemKind, out int gemSize)
    {
        (gemKind, gemSize) = (default, default);
        var kind = rawPerk.Attributes.GetStringOptional(GemKindAttr);
        var size = rawPerk.Attributes.GetIntOptional(GemSizeAttr);
        // Kind and size count only together: if either is missing there is no gem, and both
        // results keep their defaults.
        if (kind.IsEmpty || size.IsEmpty) return false;

        gemSize = size.Value;
        // Blue and blue both match. TryParse also accepts a number such as 7, which IsDefined then
        // rejects.
        return Enum.TryParse(kind.Value, ignoreCase: true, out gemKind) && Enum.IsDefined(gemKind)
            ? true
            : throw new TharnException($"Unexpected gem kind '{kind}'");
    }
}
