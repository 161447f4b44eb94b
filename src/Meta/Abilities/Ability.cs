/*
 * Ties an inventory item, or the lack of one, to an ability's catalog description and to the
 * creature it belongs to. New starts without an item, while Restore checks an existing one and
 * finds its description through the type stored in it. The lock component is given OnUnlock, which
 * records the unlocked state in the item and reports what was spent. AbilitySlot relies on Type,
 * IsNative and Lock when it installs an ability.
 */
namespace Tharn.Meta;

/// <summary>An ability of one creature, which takes effect while it is installed in an open slot.</summary>
public sealed class Ability : Entity<Ability>, IPartOfTharn
{
    public const string ItemType = "ability";

    private static readonly BundlePath AbilityTypeAttr = "__ability_type";

    private Ability(ITharnCatalog catalog, TharnInventory inventory, Option<ItemUnion> item, AbilityDescription description, Tharn tharn)
        : base(ItemType, description.Id, item, catalog, inventory)
    {
        Description = description;
        IsNative = tharn.Balance.IsNativeAbility(description);
        Tharn = AddComponent(new PartOfTharnComponent<Ability>(this, tharn.Id));
        Lock = AddComponent(new LockComponent<Ability>(this, description.UnlockStrategies, Option.Some(tharn), false, OnUnlock));
        NewHint = AddComponent(new NewHintComponent<Ability>(this));
    }

    public IPartOfTharnComponent Tharn { get; }

    public LockComponent<Ability> Lock { get; }

    public NewHintComponent<Ability> NewHint { get; }

    public AbilityDescription Description { get; }

    public AbilityType Type => Description.Type;

    /// <summary>The creature has it from the beginning, in its first slot, for good.</summary>
    public bool IsNative { get; }

    /// <summary>An ability that the player does not have yet.</summary>
    public static Ability New(ITharnCatalog catalog, TharnInventory inventory, AbilityDescription description, Tharn tharn) =>
        new(catalog, inventory, default, description, tharn);

    /// <summary>
    /// The item's blueprint must be in the creature's balance, but the description comes from the
    /// catalog by the stored type.
    /// </summary>
    public static Ability Restore(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item, Tharn tharn) =>
        IsItemAnAbilityOf(item, tharn.Balance)
            ? new Ability(
                catalog,
                inventory,
                Option.Some(item),
                catalog.Abilities.Get(new AbilityType(item.Attributes[AbilityTypeAttr].AsString())),
                tharn)
            : throw new TharnException(
                $"Can't restore ability from item with id {item.Id}, because it's not a ability or associated with another tharn.");

    /// <summary>A creature with this balance could use it.</summary>
    public static bool IsItemAnAbilityOf(ItemUnion item, TharnBalance balance) =>
        Entity.IsItemOfType(item, ItemType) && balance.Abilities.Find(item.BlueprintId).IsExists;

    /// <summary>
    /// Goes by the owner stored in the item, where the other overload goes by what the balance
    /// lists.
    /// </summary>
    public static bool IsItemAnAbilityOf(ItemUnion item, ItemId tharnId) => Deconstruct(item, out var id) && id == tharnId;

    /// <summary>
    /// The owner is read before the type is checked, so tharnId may be filled in even when the
    /// result is false.
    /// </summary>
    public static bool Deconstruct(ItemUnion item, out ItemId tharnId) =>
        PartOfTharnComponent.Deconstruct(item, out tharnId) && Entity.IsItemOfType(item, ItemType);

    /// <summary>
    /// Written under the same key that Restore reads, so the two must change together.
    /// </summary>
    protected override void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item) =>
        item.Attributes.Set(AbilityTypeAttr, Type.Value);

    private void OnUnlock(IReadOnlyCollection<Resource> spentResources, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction)
    {
        // Done with or without analytics; only the tracking below is optional.
        Mutable.Attributes.Set(LockComponent.UnlockedAttr, true);
        if (analytics is not null)
        {
            var tharn = Inventory.GetTharn(Tharn.Id);
            analytics.TrackExchange(spentResources, Resource.AbilityUnlock(this), action => action.Attach(tharn), transaction);
        }
    }
}
