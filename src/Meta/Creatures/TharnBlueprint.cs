namespace Tharn.Meta;

/// <summary>A kind of creature that players can own: what it costs, where it starts, and all its levels.</summary>
public sealed class TharnBlueprint
{
    private readonly Option<AbTestedValue<bool>> _hideInShop;
    private readonly TharnBalance _first;

    private TharnBlueprint(
        Validated<TharnBalancePrefix> balancePrefix, Currency shardCurrency, Validated<UpgradableProgression<TharnBalance>> progression)
    {
        Id = Attributes.Custom(blueprint => Validate.ShouldHasTag(blueprint, TharnTags.Tharn).Map(tagged => tagged.Id));
        Name = Attributes.Custom(blueprint => blueprint.Name);
        RequiredPlayerLevel = Attributes.Custom(blueprint => RequiredPlayerLevel.From(blueprint.Attributes));
        Price = Attributes.Custom(PriceResolver.ForItem);
        BalancePrefix = Attributes.Custom(_ => balancePrefix);
        InitialLevel = Attributes.Custom(blueprint => Validate.ShouldHasIntAttr(blueprint, "level")
            .And(level => level > 0, "level", "Level should be greater than zero", blueprint));
        ShowcaseOrder = Attributes.IntOpt("showcase_order");
        _hideInShop = Attributes.Custom(blueprint => blueprint.ShouldHasOptAbTestedBoolAttr("hide_in_shop"));
        RequiredSlot = Attributes.IntOpt("required_slot");
        Progression = Attributes.Custom(_ => progression);
        TharnDbId = Attributes.Int(TharnBalance.TharnDbIdAttr);
        PromoVideoUrl = Attributes.Custom(blueprint => PromoVideoUrl.From(blueprint.Attributes));
        Option<int> shardAmount = Attributes.IntOpt("shard_amount");
        ShardPrice = shardAmount.Map(amount => new Price(amount, shardCurrency));
        ShardCurrency = shardCurrency;
        ShardRarity = Attributes.Enum("shard_rarity", Rarity.Common);
        MaxCount = Attributes.Int("max_count", 1);

        InitialBalance = Progression[InitialLevel];
        _first = Progression[Progression.FirstLevel];
    }

    public ItemBlueprintId Id { get; }

    public string Name { get; }

    public RequiredPlayerLevel RequiredPlayerLevel { get; }

    public PromoVideoUrl PromoVideoUrl { get; }

    public PriceResolver Price { get; }

    public Option<Price> ShardPrice { get; }

    public Currency ShardCurrency { get; }

    public Rarity ShardRarity { get; }

    public TharnBalancePrefix BalancePrefix { get; }

    /// <summary>The level of a new one.</summary>
    public int InitialLevel { get; }

    public TharnBalance InitialBalance { get; }

    /// <summary>Its place in the shop; without one it is never sold.</summary>
    public Option<int> ShowcaseOrder { get; }

    /// <summary>The slot of the drop team that must be open before anybody can buy it.</summary>
    public Option<int> RequiredSlot { get; }

    public UpgradableProgression<TharnBalance> Progression { get; }

    /// <summary>How many a player can own.</summary>
    public int MaxCount { get; }

    public int TharnDbId { get; }

    public IReadOnlyList<PerkDescription> Perks => _first.Perks;

    public IReadOnlyList<WeaponDescription> Weapons => _first.Weapons;

    public IReadOnlyList<ArmorBlueprint> Armors => _first.Armors;

    public IReadOnlyList<AbilitySlotDescription> AbilitySlots => _first.AbilitySlots;

    public AbilityDescriptionCollection Abilities => _first.Abilities;

    public IReadOnlyList<DetailSlotBlueprint<WeaponDetailBlueprint>> WeaponSlots => _first.WeaponSlots;

    public IReadOnlyList<DetailSlotBlueprint<ArmorDetailBlueprint>> ArmorSlots => _first.ArmorSlots;

    /// <summary>The power of a new one, with what it carries from the beginning.</summary>
    public TharnFullPower InitialFullPower
    {
        get
        {
            var native = InitialBalance.Abilities.Where(InitialBalance.IsNativeAbility).FirstOption();
            return new TharnFullPower(
                InitialBalance.Power,
                PowerOfDefaults(ArmorSlots),
                PowerOfDefaults(WeaponSlots),
                native.Map(ability => ability[InitialLevel].Power).GetOrElse(0));
        }
    }

    public TharnBalance this[int level] => Progression[level];

    public static Validated<TharnBlueprint> CreateFrom(ICatalog catalog, TharnEquipment equipment, ItemBlueprintId blueprintId)
    {
        if (!catalog.FindItemBlueprint(blueprintId).TryGetValue(out var blueprint))
            return Validated.Fail<TharnBlueprint>("blueprint", $"Blueprint with ID '{blueprintId}' does not found.");

        var balancePrefix = Validate.ShouldHasStringAttr(blueprint, "balance").Map(prefix => new TharnBalancePrefix(prefix));
        var shardCurrency = GetShardCurrency(blueprint);
        var progression = balancePrefix.FlatMap(prefix => TharnBalance.CreateProgression(catalog, equipment, prefix, shardCurrency));
        return Parsers.Parse(catalog, blueprint, _ => new TharnBlueprint(balancePrefix, shardCurrency, progression));
    }

    /// <summary>Levels carry the creatures' tag too, but have neither balance nor level.</summary>
    public static bool IsTharnBlueprint(ItemBlueprint blueprint) =>
        blueprint.HasTag(TharnTags.Tharn)
        && blueprint.Attributes.GetOptional("balance").IsExists
        && blueprint.Attributes.GetOptional("level").IsExists;

    public static bool IsTharnBlueprint(ItemBlueprintId id, ICatalog catalog) =>
        catalog.FindItemBlueprint(id).TryGetValue(out var blueprint) && blueprint.HasTag(TharnTags.Tharn);

    public static bool IsTharnBlueprint(ItemBlueprintId id, ITharnCatalog catalog) => IsTharnBlueprint(id, catalog.Raw);

    public static bool IsItemWithTharnBlueprint(ItemUnion item, ITharnCatalog catalog) => IsTharnBlueprint(item.BlueprintId, catalog);

    public bool IsAvailableInShop(Func<ExperimentId, Option<ExperimentGroup>> experiments) =>
        ShowcaseOrder.IsExists && !_hideInShop.Map(hide => hide.Resolve(ShopExperiments.FindGroup(experiments))).GetOrElse(false);

    public bool IsBuyLockedBySlotNumber(DropTeam dropTeam) => RequiredSlot.TryGetValue(out var slot) && dropTeam.IsSlotClosed(slot);

    private static Currency GetShardCurrency(ItemBlueprint blueprint) =>
        Currency.ValueOf(blueprint.Attributes.GetString("shard_currency", $"{blueprint.Id}_shard"));

    private int PowerOfDefaults<T>(IReadOnlyList<DetailSlotBlueprint<T>> slots)
        where T : IDetailBlueprint =>
        slots.Sum(slot => slot.Default.Map(detail => detail.PowerFor(InitialBalance.Power)).GetOrElse(0));
}
