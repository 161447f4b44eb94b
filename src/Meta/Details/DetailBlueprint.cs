using Read = Nexarch.Domain.Model.Description.Attributes;

namespace Tharn.Meta;

/// <summary>A module of the catalog: the creatures and the slot that it fits, its price, and what it shows and changes.</summary>
public abstract class DetailBlueprint : IDetailBlueprint
{
    private static readonly BundlePath[] StatParamAttrs =
        ["ui/stat_param_01", "ui/stat_param_02", "ui/stat_param_03", "ui/stat_param_04", "ui/stat_param_05"];

    /// <summary>Authors may write them as numbers; nothing shows them.</summary>
    private static readonly BundlePath[] EffectStatAttrs = ["ui/effectstat_01", "ui/effectstat_02", "ui/effectstat_03"];

    public ItemBlueprintId BlueprintId { get; } = Read.Custom(blueprint => blueprint.Id);

    public IReadonlyBundle Attributes { get; } = Read.Custom(blueprint => blueprint.Attributes).Value;

    public int DbId { get; } = Read.Int("db_id");

    public IReadOnlyList<TharnBalancePrefix> Tharn { get; } = Read.Custom(ParseTharnType).Value;

    public int Slot { get; } = Read.Custom(blueprint => ValidationUtils.ShouldHasRangeIntAttr(blueprint, "slot", 1, 3));

    public PriceResolver Price { get; } = Read.Custom(PriceResolver.ForItem);

    public Option<int> ShardPrice { get; } = Read.IntOpt("shards_price");

    public Rarity Rarity { get; } = Read.Enum<Rarity>("rarity");

    public int UiOrder { get; } = Read.Int("ui/order");

    public double UiPowerMod { get; } = Read.Double("ui/power_mod", 0);

    public DetailsUiStatMods UiStatMods { get; } = Read.Custom(DetailsUiStatMods.CreateFrom);

    /// <summary>The numbers that the detail's text shows.</summary>
    public IReadOnlyList<double> UiDetailStatParams { get; } = Read.Custom(ParseStatParams).Value;

    public bool Default { get; } = Read.Bool("default", false);

    public IReadOnlyCollection<IEquipStrategy> EquipStrategies { get; } =
        Read.Custom(blueprint => global::Tharn.Meta.EquipStrategies.Collect(blueprint)).Value;

    private static Validated<IReadOnlyList<TharnBalancePrefix>> ParseTharnType(ItemBlueprint blueprint) =>
        Validate.ShouldHasStringAttr(blueprint, "tharn").Map(IReadOnlyList<TharnBalancePrefix> (text) =>
        [
            .. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(prefix => new TharnBalancePrefix(prefix)),
        ]);

    private static Validated<IReadOnlyList<double>> ParseStatParams(ItemBlueprint blueprint) =>
        StatParamAttrs.Concat(EffectStatAttrs)
            .ReadAll(path => Validate.ShouldHasOptDoubleAttr(blueprint, path))
            .Map(IReadOnlyList<double> (values) => [.. values.Take(StatParamAttrs.Length).Flat()]);
}
