namespace Tharn.Meta;

/// <summary>A player's goods, read as creatures, details and abilities.</summary>
public sealed partial class TharnInventory : IMemoizable<TharnInventory>
{
    private readonly ITharnCatalog _catalog;
    private readonly Func<ExperimentId, Option<ExperimentGroup>> _experiments;
    private readonly OrderedDictionary<ItemId, WeaponDetail> _weaponDetails = [];
    private readonly OrderedDictionary<ItemId, ArmorDetail> _armorDetails = [];

    public TharnInventory(ITharnCatalog catalog, Func<ExperimentId, Option<ExperimentGroup>> experiments, InventoryUnion inventory)
    {
        (_catalog, _experiments, BackedInventory) = (catalog, experiments, inventory);
        FindAllTharn = MemoCompanion.Memo(RestoreAllTharn, this);
        foreach (var item in inventory.FindAllItems())
        {
            if (WeaponDetail.TryRestore(item, catalog, out var weaponDetail)) _weaponDetails.Add(item.Id, weaponDetail);

            if (ArmorDetail.TryRestore(item, catalog, out var armorDetail)) _armorDetails.Add(item.Id, armorDetail);
        }
    }

    public InventoryUnion BackedInventory { get; }

    /// <summary>
    /// The creatures that were made so far. They go with this view: kept with the player's items they would outlive the operation.
    /// </summary>
    internal Dictionary<ItemId, Tharn> Known { get; } = [];

    public bool IsReadonly => BackedInventory.IsReadonly;

    /// <summary>All creatures, in the order in which the player got them. A snapshot's are made once.</summary>
    public Func<IReadOnlyList<Tharn>> FindAllTharn { get; }

    public IReadOnlyList<WeaponDetail> WeaponDetails => _weaponDetails.Values;

    public IReadOnlyList<ArmorDetail> ArmorDetails => _armorDetails.Values;

    public Tharn GetTharn(ItemId id, Lazy<ItemCreationContext>? context = null) => WrapAsTharn(BackedInventory.GetItemById(id), context);

    public Tharn WrapAsTharn(ItemUnion item, Lazy<ItemCreationContext>? context = null) =>
        Tharn.Restore(_catalog, this, _experiments, item, context);

    public int CountTharnsWithType(TharnBalancePrefix balancePrefix) =>
        FindAllTharn().Count(tharn => tharn.BalancePrefix == balancePrefix);

    public int TharnCount(TharnBlueprint blueprint) => FindAllTharn().Count(tharn => tharn.TharnBlueprintId == blueprint.Id);

    /// <summary>The abilities of this kind of creature that the player has and that no slot holds.</summary>
    public IReadOnlyList<(ItemId Id, AbilityDescription Description)> AbilitiesFor(TharnBlueprint blueprint)
    {
        var context = ItemCreationContext.Create(BackedInventory);
        return
        [
            .. context.Abilities
                .Where(item => Ability.IsItemAnAbilityOf(item, blueprint.InitialBalance) && !context.TharnByAbility.ContainsKey(item.Id))
                .Select(item => (item.Id, _catalog.Abilities.Get(item.BlueprintId))),
        ];
    }

    /// <summary>The player has this creature, and the catalog knows it.</summary>
    public bool HasTharn(ItemId id) =>
        Known.ContainsKey(id) || (BackedInventory.FindItemById(id).TryGetValue(out var item) && Tharn.IsTharnItem(_catalog, item));

    public Option<Detail<WeaponDetailBlueprint>> FindWeaponDetail(ItemId id) =>
        _weaponDetails.TryGetValue(id, out var detail) ? Option.Some<Detail<WeaponDetailBlueprint>>(detail) : default;

    public Option<Detail<ArmorDetailBlueprint>> FindArmorDetail(ItemId id) =>
        _armorDetails.TryGetValue(id, out var detail) ? Option.Some<Detail<ArmorDetailBlueprint>>(detail) : default;

    public WeaponDetail GetWeaponDetail(ItemId id) =>
        _weaponDetails.GetValueOrDefault(id) ?? throw DetailNotFound(nameof(WeaponDetail), id);

    public ArmorDetail GetArmorDetail(ItemId id) =>
        _armorDetails.GetValueOrDefault(id) ?? throw DetailNotFound(nameof(ArmorDetail), id);

    public int DetailsCountOf(IDetailBlueprint blueprint) =>
        blueprint is WeaponDetailBlueprint
            ? WeaponDetails.Count(detail => detail.Blueprint.BlueprintId == blueprint.BlueprintId)
            : ArmorDetails.Count(detail => detail.Blueprint.BlueprintId == blueprint.BlueprintId);

    private static IReadOnlyList<Tharn> RestoreAllTharn(TharnInventory inventory)
    {
        var context = inventory.NewCreationContext();
        return
        [
            .. inventory.BackedInventory.FindAllItems()
                .Where(item => inventory.Known.ContainsKey(item.Id) || Tharn.IsTharnItem(inventory._catalog, item))
                .Select(item => inventory.WrapAsTharn(item, context)),
        ];
    }

    private static TharnException DetailNotFound(string kind, ItemId id) => new($"{kind} not found: ItemId={id}");

    private Lazy<ItemCreationContext> NewCreationContext() => new(() => ItemCreationContext.Create(BackedInventory));
}
