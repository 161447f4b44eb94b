namespace Tharn.Meta;

/// <summary>
/// A creature that a player owns: its level and experience, and what it carries. It keeps nothing itself but reads and changes the
/// creature's items, so one made of a stored player can be read, and one of a live player changes him.
/// </summary>
public sealed partial class Tharn
{
    private const string ItemType = "tharn";

    private static readonly BundlePath BalancePrefixAttr = "balance";
    private static readonly BundlePath LevelAttr = "level";
    private static readonly BundlePath ExpAttr = "exp";
    private static readonly BundlePath BotBehaviourAttr = "bb";

    private readonly Func<ExperimentId, Option<ExperimentGroup>> _experiments;
    private readonly TharnInventory _inventory;
    private readonly ItemUnion _item;
    private readonly UpgradableTrait<TharnBalance> _upgradableTrait;

    private Tharn(
        ITharnCatalog catalog,
        TharnInventory inventory,
        Func<ExperimentId, Option<ExperimentGroup>> experiments,
        UpgradableTrait<TharnBalance> upgradableTrait,
        ItemCreationContext creationContext,
        TharnBlueprint blueprint)
    {
        _item = upgradableTrait.Item;
        Ensure.That(
            IsTharnItem(catalog, _item),
            "Item",
            $"Item is not a Tharn (item_id={_item.Id.Value},blueprint_id={_item.BlueprintId})");
        (_inventory, _experiments, _upgradableTrait, Blueprint) = (inventory, experiments, upgradableTrait, blueprint);
        WeaponSlots = CreateSlots(blueprint.WeaponSlots, "weapon_slot", inventory.FindWeaponDetail);
        ArmorSlots = CreateSlots(blueprint.ArmorSlots, "armor_slot", inventory.FindArmorDetail);
        var abilitySlotItems = creationContext.AbilitySlotByTharn.GetValueOrDefault(Id) ?? [];
        _abilities = InitAbilities(catalog, inventory, creationContext);
        AbilitySlots = InitAbilitySlots(catalog, inventory, abilitySlotItems);
    }

    public ItemId Id => _item.Id;

    public TharnBlueprint Blueprint { get; }

    public ItemBlueprintId TharnBlueprintId => _item.BlueprintId;

    public BundleUnion Attributes => _item.Attributes;

    public TharnBalancePrefix BalancePrefix => Blueprint.BalancePrefix;

    /// <summary>What it is at its level.</summary>
    public TharnBalance Balance => Blueprint.Progression[Level];

    public int Grade => Balance.Grade;

    public string Name => Balance.Name;

    public int TharnDbId => Balance.TharnDbId;

    public TharnSize Size => Balance.Size;

    public Currency ShardsKind => Blueprint.ShardCurrency;

    public Rarity ShardsRarity => Blueprint.ShardRarity;

    public int MaxTharnCount => Blueprint.MaxCount;

    /// <summary>Setting it leaves the experience as it is. A level that has left the catalog reads as the last one that is there.</summary>
    public int Level
    {
        get => Math.Min(_upgradableTrait.Level, Blueprint.Progression.LastLevel);
        set => _upgradableTrait.Level = value;
    }

    /// <summary>What it has collected since it reached its level.</summary>
    public int Exp
    {
        get => _item.Attributes.GetInt(ExpAttr, 0);
        set => _item.Attributes.Set(ExpAttr, value);
    }

    public int ExpToNextLevel => Math.Max(0, Balance.ExpForUpgrade.GetOrElse(0) - Exp);

    /// <summary>From 0 to 1: how much of the experience for the next level it has.</summary>
    public float Progress => Balance.ExpForUpgrade.Map(needed => (float)Exp / needed).GetOrElse(1);

    /// <summary>No experience leads on from here; the next grade has to be paid for.</summary>
    public bool MaxLevelInRank => Balance.ExpForUpgrade.IsEmpty;

    public bool MaxLevelInProgression => Balance.UpgradePrice.IsEmpty && Balance.ExpForUpgrade.IsEmpty;

    /// <summary>How it behaves as a bot.</summary>
    public Option<string> BotBehaviour
    {
        get => _item.Attributes.GetStringOptional(BotBehaviourAttr);
        set
        {
            if (string.IsNullOrWhiteSpace(value.GetOrElse(null))) _item.Attributes.Remove(BotBehaviourAttr);
            else _item.Attributes.Set(BotBehaviourAttr, value.Value);
        }
    }

    /// <summary>The view of an item that was just granted; it gets the blueprint's first level.</summary>
    public static Tharn New(
        ITharnCatalog catalog,
        TharnInventory inventory,
        Func<ExperimentId, Option<ExperimentGroup>> experiments,
        ItemUnion item,
        Lazy<ItemCreationContext>? creationContext) => View(catalog, inventory, experiments, item, creationContext, isNew: true);

    public static Tharn Restore(
        ITharnCatalog catalog,
        TharnInventory inventory,
        Func<ExperimentId, Option<ExperimentGroup>> experiments,
        ItemUnion item,
        Lazy<ItemCreationContext>? creationContext) => View(catalog, inventory, experiments, item, creationContext, isNew: false);

    /// <summary>The item has a level, and is of a kind that the catalog knows.</summary>
    public static bool IsTharnItem(ITharnCatalog catalog, ItemUnion item) =>
        catalog.Tharns.Find(item.BlueprintId).IsExists
        && item.Attributes.GetOptional(BalancePrefixAttr).IsExists
        && item.Attributes.GetOptional(LevelAttr).IsExists;

    /// <summary>The next view of the item is made anew.</summary>
    public void ResetCache() => _inventory.Known.Remove(Id);

    public Option<TharnBalance> FindBalanceFor(int level) => Blueprint.Progression.FindBalanceFor(level);

    public TharnBalance GetBalanceForLevel(int level) => Blueprint.Progression[level];

    private static Tharn View(
        ITharnCatalog catalog,
        TharnInventory inventory,
        Func<ExperimentId, Option<ExperimentGroup>> experiments,
        ItemUnion item,
        Lazy<ItemCreationContext>? creationContext,
        bool isNew)
    {
        if (inventory.Known.TryGetValue(item.Id, out var known)) return known;

        var blueprint = catalog.GetTharnBlueprint(item.BlueprintId);
        var trait = new UpgradableTrait<TharnBalance>(
            catalog.Raw, item, blueprint.Progression, ItemType, Entity.ItemTypeAttr, BalancePrefixAttr, LevelAttr);
        if (isNew && !trait.IsBackboneInitialized()) trait.InitBackbone(blueprint.BalancePrefix.Value, blueprint.InitialLevel);

        var context = creationContext?.Value ?? ItemCreationContext.Create(inventory);
        var tharn = new Tharn(catalog, inventory, experiments, trait, context, blueprint);
        inventory.Known[item.Id] = tharn;
        return tharn;
    }
}
