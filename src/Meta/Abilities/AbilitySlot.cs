/*
 * Keeps in an inventory item which ability sits in one numbered slot, and guards the changes to
 * it. New and Restore build the slot around the list of the creature's abilities, since the item
 * itself holds only an id. Install and Uninstall write through the private setter and report the
 * change; OnUnlock, handed to the lock component, also puts in the default ability. The setter
 * refuses a locked slot, whichever way it is reached.
 */
namespace Tharn.Meta;

/// <summary>One of a creature's numbered places for an ability. The first belongs to the native ability.</summary>
public sealed class AbilitySlot : Entity<AbilitySlot>, IPartOfTharn
{
    public const string ItemType = "ability_slot";

    /// <summary>Holds the item id of the installed ability.</summary>
    public static readonly BundlePath InstalledAbilityAttr = "ability_id";

    /// <summary>
    /// New unlocks this number by itself, and Install refuses it.
    /// </summary>
    private const int NativeNumber = 1;

    private static readonly BundlePath AbilitySlotNumberAttr = "__ability_slot_number";

    /// <summary>Older readers look for the ability's type here.</summary>
    private static readonly BundlePath ObsoleteInstalledAbilityAttr = "ability";

    private readonly IReadOnlyList<Ability> _abilities;

    private AbilitySlot(
        Option<ItemUnion> item,
        AbilitySlotDescription description,
        Tharn tharn,
        IReadOnlyList<Ability> abilities,
        ITharnCatalog catalog,
        TharnInventory inventory)
        : base(ItemType, description.Blueprint.Id, item, catalog, inventory)
    {
        _abilities = abilities;
        Description = description;
        Tharn = AddComponent(new PartOfTharnComponent<AbilitySlot>(this, tharn.Id));
        NewHint = AddComponent(new NewHintComponent<AbilitySlot>(this));
        Lock = AddComponent(new LockComponent<AbilitySlot>(
            this, description.ComingSoon, description.UnlockStrategies, Option.Some(tharn), true, OnUnlock));
    }

    public IPartOfTharnComponent Tharn { get; }

    public LockComponent<AbilitySlot> Lock { get; }

    public NewHintComponent<AbilitySlot> NewHint { get; }

    public AbilitySlotDescription Description { get; }

    public int Number => Description.Number;

    /// <summary>What is installed. Setting it checks nothing but the lock.</summary>
    public Option<Ability> Ability
    {
        // Three gaps end in an empty option: no item yet, no id in the item, or an id that no
        // ability in the list has.
        get => Readonly.FlatMap(item => item.Attributes.GetIntOptional(InstalledAbilityAttr))
            .FlatMap(id => _abilities.Where(ability => ability.Id.Match(ItemId.ValueOf(id))).FirstOption());
        private set
        {
            if (Lock.IsLocked) throw new TharnException("Can't install ability to locked slot.");

            var attributes = Mutable.Attributes;
            // Both attributes are set or removed together, or readers of the old one would see a
            // different ability from readers of the new one. The getter here uses the id alone.
            if (value.TryGetValue(out var ability))
                attributes.Set(ObsoleteInstalledAbilityAttr, ability.Type.Value).Set(InstalledAbilityAttr, ability.Mutable.Id.Value);
            else attributes.Remove(ObsoleteInstalledAbilityAttr).Remove(InstalledAbilityAttr);
        }
    }

    /// <summary>A slot that the player does not have yet. The first one he gets at once, with the native ability in it.</summary>
    public static AbilitySlot New(
        ITharnCatalog catalog, TharnInventory inventory, AbilitySlotDescription description, IReadOnlyList<Ability> abilities, Tharn tharn)
    {
        var slot = new AbilitySlot(default, description, tharn, abilities, catalog, inventory);
        // Unlocking writes to the item, so it is left out when the inventory is read-only.
        if (slot.Number == NativeNumber && !inventory.BackedInventory.IsReadonly) slot.Lock.Unlock();

        return slot;
    }

    public static int NumberOf(ItemUnion item) => item.Attributes[AbilitySlotNumberAttr].AsInt();

    public static AbilitySlot Restore(
        ITharnCatalog catalog,
        TharnInventory inventory,
        AbilitySlotDescription description,
        IReadOnlyList<Ability> abilities,
        ItemUnion item,
        Tharn tharn)
    {
        // Owner and type are checked, but not the number: the caller has to pass the description
        // that fits NumberOf(item).
        if (!IsItemAnAbilitySlotOf(item, tharn.Id))
        {
            throw new TharnException(
                $"Can't restore ability slot from item with id {item.Id}, because it's not a ability slot or associated with another tharn.");
        }

        return new AbilitySlot(Option.Some(item), description, tharn, abilities, catalog, inventory);
    }

    public static bool IsItemAnAbilitySlotOf(ItemUnion item, ItemId tharnId) => Deconstruct(item, out var id) && id == tharnId;

    /// <summary>
    /// tharnId may be set even when the result is false, as the type is checked last.
    /// </summary>
    public static bool Deconstruct(ItemUnion item, out ItemId tharnId) =>
        PartOfTharnComponent.Deconstruct(item, out tharnId) && IsItemOfType(item);

    public static bool IsItemOfType(ItemUnion item) => Entity.IsItemOfType(item, ItemType);

    /// <summary>
    /// The checks come before the first write, so a refused call leaves the slot as it was. An
    /// ability that sits in another slot has to be uninstalled there first: with it in slot 2,
    /// installing it into slot 3 throws.
    /// </summary>
    public void Install(Ability ability, ITharnAnalytics analytics)
    {
        Ensure.That(Number != NativeNumber, "Can't change default ability in a first slot");
        Ensure.That(!Lock.IsComingSoon, "Slot locked by 'Coming Soon' reason");
        Ensure.That(Lock.IsUnlocked, "Can't install ability to locked slot");
        Ensure.That(Tharn.Id == ability.Tharn.Id, "Can't install ability from other tharn");
        Ensure.That(ability.Lock.IsUnlocked, "Can't install locked ability");
        Ensure.That(!ability.IsNative, "Can't install native ability.");
        // Has to precede the search below, which could otherwise find this very slot and report it
        // as the other. No write and no event follow.
        if (Holds(ability.Type)) return;

        var tharn = Inventory.GetTharn(Tharn.Id);
        if (tharn.AbilitySlots.FirstOrDefault(slot => slot.Holds(ability.Type)) is { } other)
        {
            throw new TharnException(
                $"Ability already installed other slot (tharn_id={Tharn.Id.Value},ability={ability.Type},slot_number={other.Number}");
        }

        // Read before the setter overwrites it, since the event names both the old and the new
        // ability.
        var previous = Ability;
        Ability = Option.Some(ability);
        analytics.TrackAction(
            "ability_mount", new ActionObject(tharn), previous.Map(ActionThing.Ability), Option.Some(ActionThing.Ability(ability)))
            .Attach(tharn);
    }

    public void Uninstall(ITharnAnalytics analytics)
    {
        var previous = Ability;
        // An empty slot gives no event, and nothing is written.
        if (previous.IsEmpty) return;

        var tharn = Inventory.GetTharn(Tharn.Id);
        Ability = default;
        analytics.TrackAction("ability_unmount", new ActionObject(tharn), previous.Map(ActionThing.Ability), default).Attach(tharn);
    }

    /// <summary>The creature's own ability has left the catalog: the slot waits for the one that is there instead.</summary>
    public bool LacksNativeAbility => Number == NativeNumber && Ability.IsEmpty;

    /// <summary>
    /// Keeps an ability that is already installed. A default type that the list lacks leaves the
    /// slot empty, and no mount event is sent.
    /// </summary>
    public void InstallDefaultAbilityIfRequired()
    {
        if (Ability.IsEmpty && Description.DefaultAbility.TryGetValue(out var type))
            _abilities.Where(ability => ability.Type == type).FirstOption().Just(ability => Ability = Option.Some(ability));
    }

    /// <summary>
    /// Stored so that NumberOf can tell slots apart when only the items are at hand.
    /// </summary>
    protected override void InitNewItem(ITharnCatalog catalog, TharnInventory inventory, ItemUnion item) =>
        item.Attributes.Set(AbilitySlotNumberAttr, Number);

    /// <summary>
    /// Compares types, not item ids; an empty slot holds nothing.
    /// </summary>
    private bool Holds(AbilityType type) => Ability.TryGetValue(out var ability) && ability.Type == type;

    /// <summary>
    /// Without analytics the slot is unlocked all the same; only the exchange goes unreported.
    /// </summary>
    private void OnUnlock(IReadOnlyCollection<Resource> spentResources, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction)
    {
        InstallDefaultAbilityIfRequired();
        Mutable.Attributes.Set(LockComponent.UnlockedAttr, true);
        if (analytics is not null)
        {
            var tharn = Inventory.GetTharn(Tharn.Id);
            analytics.TrackExchange(spentResources, Resource.AbilitySlotUnlock(this), action => action.Attach(tharn), transaction);
        }
    }
}
