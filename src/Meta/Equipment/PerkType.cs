namespace Tharn.Meta;

/// <summary>Names a perk. Balances compare perk types often, so each text has one shared object.</summary>
public sealed class PerkType : NameKey<PerkType>
{
    private static readonly Interner<PerkType> Known = new(text => new PerkType(text));

    private PerkType(string value)
        : base(Ensure.NotBlank(value, nameof(value)).ToLowerInvariant())
    {
    }

    public static PerkType ValueOf(string value) => Known.Get(value);
}
