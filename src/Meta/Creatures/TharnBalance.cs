using Read = Nexarch.Domain.Model.Description.Attributes;

namespace Tharn.Meta;

/// <summary>A creature as it is at one level: its numbers, the price of the next level, and what it can use.</summary>
public sealed class TharnBalance : UpgradableBalanceEntry
{
    public static readonly BundlePath TharnDbIdAttr = "tharn_db_id";

    private readonly TharnBaseBalance _base;
    private readonly string _upgradeFunction;

    private TharnBalance(int level, TharnBaseBalance @base, ItemBlueprint levelBlueprint, Currency shardCurrency)
        : base(level, Option.Some(@base.ItemBlueprint), levelBlueprint)
    {
        _base = @base;
        Id = Read.CustomFromLevel(blueprint => Validate.ShouldHasTag(blueprint, TharnTags.Tharn)
            .FlatMap(tagged => Validate.ShouldHasTag(tagged, TharnTags.Balance))
            .Map(tagged => tagged.Id));
        Grade = Read.Int("grade").FromLevel();
        TharnDbId = Read.Int(TharnDbIdAttr).FromBase();
        Size = Read.Enum<TharnSize>("weight").FromBase();
        Power = Read.Int("stats/power", 0).FromLevel();
        int exp = Read.Int("exp", 0).FromLevel();
        ExpForUpgrade = exp < 1 ? default : Option.Some(exp);
        _upgradeFunction = Read.String("upgrade/function").FromLevel();
        UpgradePrice = Read.CustomFromLevel(blueprint => TharnUpgradePrices.GetUpgradePrice(blueprint, shardCurrency));
        UpgradePriceFixed = Read.CustomFromLevel(blueprint => TharnUpgradePrices.GetUpgradePriceFixed(blueprint, shardCurrency));
        UpgradeShardsPriceFixed = Read.CustomFromLevel(TharnUpgradePrices.GetUpgradeShardsPriceFixed);
        UpgradeExperiment = Read.CustomFromLevel(blueprint =>
            Validate.ShouldHasStringAttr(blueprint, "upgrade/experiment").Map(id => new ExperimentId(id)));
        TharnStats = Read.CustomFromLevel(TharnStats.CreateFrom);
        AbilityStats = Read.CustomFromLevel(AbilityStats.CreateFrom);
        GearScoreK = Read.Double("mm/gearscore", 0).FromBase();
        Lives = Read.Int("spawn/lives").FromBase();
    }

    public ItemBlueprintId Id { get; }

    public string Name => _base.ItemBlueprint.Name;

    /// <summary>The rank; leaving the last level of one has a price of its own.</summary>
    public int Grade { get; }

    public int TharnDbId { get; }

    public TharnSize Size { get; }

    public int Power { get; }

    /// <summary>The experience that leads to the next level; none at the last level of a grade.</summary>
    public Option<int> ExpForUpgrade { get; }

    /// <summary>What the whole experience of this level costs; a formula makes the price of the part that is missing.</summary>
    public Option<Price> UpgradePrice { get; }

    public BundleValue UpgradePriceFormula => _upgradeFunction;

    public Option<Price> UpgradePriceFixed { get; }

    public Option<Price> UpgradeShardsPriceFixed { get; }

    /// <summary>The formula is told the player's group in it.</summary>
    public ExperimentId UpgradeExperiment { get; }

    public TharnStats TharnStats { get; }

    public AbilityStats AbilityStats { get; }

    public double GearScoreK { get; }

    /// <summary>How often it comes back in a match.</summary>
    public int Lives { get; }

    public IReadOnlyList<PerkDescription> Perks => _base.Perks;

    public IReadOnlyList<WeaponDescription> Weapons => _base.Weapons;

    public IReadOnlyList<ArmorBlueprint> Armors => _base.Armors;

    public IReadOnlyList<DetailSlotBlueprint<WeaponDetailBlueprint>> WeaponSlots => _base.WeaponSlots;

    public IReadOnlyList<DetailSlotBlueprint<ArmorDetailBlueprint>> ArmorSlots => _base.ArmorSlots;

    public IReadOnlyList<AbilitySlotDescription> AbilitySlots => _base.AbilitySlots;

    public AbilityDescriptionCollection Abilities => _base.Abilities;

    /// <summary>Reads a whole line of levels.</summary>
    public static Validated<UpgradableProgression<TharnBalance>> CreateProgression(
        ICatalog catalog, TharnEquipment equipment, TharnBalancePrefix prefix, Currency shardCurrency) =>
        UpgradableProgression<TharnBalance>.CreateVerified(
            catalog,
            prefix.Value,
            @base => TharnBaseBalance.Create(equipment, prefix, @base),
            (level, @base, levelBlueprint) => Create(catalog, level, @base, levelBlueprint, shardCurrency));

    /// <summary>The ability that the creature has from the beginning, in its first slot.</summary>
    public bool IsNativeAbility(AbilityDescription ability) => AbilitySlots.Count > 0 && AbilitySlots[0].DefaultAbility.Match(ability.Type);

    private static Validated<TharnBalance> Create(
        ICatalog catalog, int level, Option<Validated<TharnBaseBalance>> @base, ItemBlueprint levelBlueprint, Currency shardCurrency) =>
        @base.TryGetValue(out var validated)
            ? validated.FlatMap(known => Parsers.ParseProgressionEntry(
                catalog,
                level,
                Option.Some(known.ItemBlueprint),
                levelBlueprint,
                (_, _, _) => new TharnBalance(level, known, levelBlueprint, shardCurrency)))
            : Validated.Fail<TharnBalance>(
                "catalog/blueprint", $"Required base balance blueprint for level blueprint '{levelBlueprint.Id}' does not found");
}
