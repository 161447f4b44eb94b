// Shapes of creatures and their equipment. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

/// <summary>
/// Numbered by position, from Base = 0 to Legendary = 4. A member put in the middle shifts those
/// after it, which matters wherever the numbers are stored or compared. An unset value reads as
/// Base.
/// </summary>
public enum Rarity { Base, Common, Rare, Epic, Legendary }

public enum TharnSize { S, M, L, XL }

/// <summary>
/// There is no member for "none", and an unset value reads as Red, so absence needs an Option or a
/// nullable.
/// </summary>
public enum PerkGemKind { Red, Green, Blue }

/// <summary>The name of a creature's line of levels.</summary>
public sealed record TharnBalancePrefix(string Value)
{
    /// <summary>
    /// Takes the place of the equality that a record gets by itself, which minds letter case. The
    /// operators == and != go through it too, so "Raptor" and "RAPTOR" are the same line.
    /// </summary>
    public bool Equals(TharnBalancePrefix? other) => other is not null && Value.Equals(other.Value, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Has to ignore case just as Equals does; otherwise equal prefixes could fall into different
    /// buckets and a dictionary would miss them.
    /// </summary>
    public override int GetHashCode() => StringComparer.OrdinalIgnoreCase.GetHashCode(Value);

    /// <summary>
    /// Gives the bare name in place of a record's usual text, which would be "TharnBalancePrefix {
    /// Value = ... }".
    /// </summary>
    public override string ToString() => Value;
}

/// <summary>
/// Follows the same rules as TharnBalancePrefix, but is a type of its own: an ability type and a
/// prefix with the same text are not equal.
/// </summary>
public sealed record AbilityType(string Value)
{
    /// <summary>
    /// Ordinal, so the result does not hang on the culture of the machine.
    /// </summary>
    public bool Equals(AbilityType? other) => other is not null && Value.Equals(other.Value, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Must keep to the comparison used in Equals, or lookups by type would fail for names in
    /// another letter case.
    /// </summary>
    public override int GetHashCode() => StringComparer.OrdinalIgnoreCase.GetHashCode(Value);

    public override string ToString() => Value;
}

public sealed class AbilityDescription
{
    public AbilityType Type => throw Open.Shape;
    public ItemBlueprintId Id => throw Open.Shape;
}

public sealed class AbilityDescriptionCollection : System.Collections.Generic.IEnumerable<AbilityDescription>
{
    /// <summary>
    /// The result comes wrapped in Validated, while TharnBlueprintCollection.LoadFrom wants the
    /// plain collection, so it has to be unwrapped in between.
    /// </summary>
    public static Validated<AbilityDescriptionCollection> LoadFrom(ICatalog catalog) => throw Open.Shape;
    /// <summary>
    /// Descriptions are reached by type here and by blueprint id in Get. This one returns an
    /// Option, so it suits a type that may be unknown.
    /// </summary>
    public Option<AbilityDescription> Find(AbilityType type) => throw Open.Shape;
    public AbilityDescription Get(ItemBlueprintId id) => throw Open.Shape;
    public IEnumerator<AbilityDescription> GetEnumerator() => throw Open.Shape;
    /// <summary>
    /// The untyped form that the generic interface demands. It is explicit, so foreach on the
    /// collection takes the typed one, and it forwards there so that both give the same sequence.
    /// </summary>
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class AbilitySlotDescription
{
    public bool ComingSoon => throw Open.Shape;
    public int Number => throw Open.Shape;
}

public sealed class AbilitySlotDescriptionCollection
{
    public static Validated<AbilitySlotDescriptionCollection> LoadFrom(ICatalog catalog) => throw Open.Shape;
}

public sealed class PerkType
{
    public string Value => throw Open.Shape;
    public static PerkType ValueOf(string value) => throw Open.Shape;
}

public sealed class PerkDescription
{
    public PerkType PerkType => throw Open.Shape;
}

public sealed class PerkDescriptionCollection
{
    public static Validated<PerkDescriptionCollection> LoadFrom(ICatalog catalog) => throw Open.Shape;
    public Option<PerkDescription> Find(PerkType type) => throw Open.Shape;
    /// <summary>
    /// Fits into loaders, which return Validated themselves; Find suits a reader that can do
    /// without the perk.
    /// </summary>
    public Validated<PerkDescription> GetValidated(PerkType type) => throw Open.Shape;
}

public sealed class WeaponDescription
{
    public ItemBlueprintId Id => throw Open.Shape;
    /// <summary>
    /// Stands on the single description but returns the whole collection, as ArmorBlueprint.Collect
    /// does.
    /// </summary>
    public static Validated<WeaponDescriptionCollection> Collect(ICatalog catalog) => throw Open.Shape;
}

public sealed class WeaponDescriptionCollection
{
    public Option<WeaponDescription> Find(ItemBlueprintId id) => throw Open.Shape;
}

public sealed class ArmorBlueprint
{
    public ItemBlueprintId Id => throw Open.Shape;
    public static Validated<ArmorBlueprintCollection> Collect(ICatalog catalog) => throw Open.Shape;
}

public sealed class ArmorBlueprintCollection
{
    /// <summary>
    /// The blueprint may be null, so look at the result before using it.
    /// </summary>
    public bool TryGet(ItemBlueprintId id, out ArmorBlueprint? blueprint) => throw Open.Shape;
}

/// <summary>
/// Lets weapon and armor details be handled alike: DetailsCollection, DetailSlot and IsBelongsTo
/// ask for no more than this.
/// </summary>
public interface IDetailBlueprint
{
    /// <summary>The creatures that it fits; the first one owns it in rewards.</summary>
    IReadOnlyList<TharnBalancePrefix> Tharn { get; }
    ItemBlueprintId BlueprintId { get; }
    int Slot { get; }
    /// <summary>
    /// A bare number, while TharnBlueprint.ShardPrice is a Price, so the currency has to come from
    /// elsewhere. It may be empty.
    /// </summary>
    Option<int> ShardPrice { get; }
    PriceResolver Price { get; }
    bool Default { get; }
}

/// <summary>
/// Holds what the two kinds share. They stay separate types, so the compiler refuses an armor
/// blueprint in GrantWeaponDetail or in a weapon slot.
/// </summary>
public abstract class DetailBlueprint : IDetailBlueprint
{
    public IReadOnlyList<TharnBalancePrefix> Tharn => throw Open.Shape;
    public ItemBlueprintId BlueprintId => throw Open.Shape;
    public int Slot => throw Open.Shape;
    public Option<int> ShardPrice => throw Open.Shape;
    public PriceResolver Price => throw Open.Shape;
    public bool Default => throw Open.Shape;
}

public sealed class WeaponDetailBlueprint : DetailBlueprint
{
    /// <summary>
    /// Gives a plain collection; DetailsCollection takes it in its constructor and adds lookup by
    /// id.
    /// </summary>
    public static Validated<IReadOnlyCollection<WeaponDetailBlueprint>> Collect(ICatalog catalog) => throw Open.Shape;
}

public sealed class ArmorDetailBlueprint : DetailBlueprint
{
    public static Validated<IReadOnlyCollection<ArmorDetailBlueprint>> Collect(ICatalog catalog) => throw Open.Shape;
}

public static class DetailBlueprintExtensions
{
    /// <summary>
    /// Wants a line of creatures and not an owned one; for an owned creature, pass its
    /// BalancePrefix.
    /// </summary>
    public static bool IsBelongsTo(this IDetailBlueprint blueprint, TharnBalancePrefix balancePrefix) => throw Open.Shape;
}

public sealed class DetailsCollection<T>(IReadOnlyCollection<T> details)
    where T : IDetailBlueprint
{
    public IReadOnlyCollection<T> Collection => details;
    public T Get(ItemBlueprintId id) => throw Open.Shape;
    public Option<T> Find(ItemBlueprintId id) => throw Open.Shape;
}

public sealed class DamageTypeCollection
{
    public static Validated<DamageTypeCollection> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class TharnBalance
{
    /// <summary>
    /// The slots belong to a balance, and a progression is made of balances, so the list may differ
    /// from one level of a creature to another.
    /// </summary>
    public IReadOnlyList<AbilitySlotDescription> AbilitySlots => throw Open.Shape;
    public int Level => throw Open.Shape;
    public int Grade => throw Open.Shape;
}

public sealed class TharnBlueprint
{
    public Currency ShardCurrency => throw Open.Shape;
    public Nexarch.Recipes.UpgradableProgression<TharnBalance> Progression => throw Open.Shape;
    public ItemBlueprintId Id => throw Open.Shape;
    /// <summary>
    /// A second key beside Id. Details name their creatures by it, and TharnBlueprintCollection
    /// finds a blueprint by either.
    /// </summary>
    public TharnBalancePrefix BalancePrefix => throw Open.Shape;
    public int TharnDbId => throw Open.Shape;
    public int MaxCount => throw Open.Shape;
    public PriceResolver Price => throw Open.Shape;
    public Option<Price> ShardPrice => throw Open.Shape;
    public Option<int> RequiredSlot => throw Open.Shape;
    public RequiredPlayerLevel RequiredPlayerLevel => throw Open.Shape;
    public TharnBalance InitialBalance => throw Open.Shape;
    public PromoVideoUrl PromoVideoUrl => throw Open.Shape;
    public AbilityDescriptionCollection Abilities => throw Open.Shape;
    /// <summary>
    /// Needs the player's experiments, so the answer may differ between two players with the same
    /// catalog.
    /// </summary>
    public bool IsAvailableInShop(ExperimentsSnapshot experiments) => throw Open.Shape;
    public bool IsBuyLockedBySlotNumber(DropTeam dropTeam) => throw Open.Shape;
    /// <summary>
    /// Static and asked of the raw catalog, so it can be used before any blueprint is parsed.
    /// </summary>
    public static bool IsTharnBlueprint(ItemBlueprintId id, ICatalog catalog) => throw Open.Shape;
}

public sealed class TharnBlueprintCollection : System.Collections.Generic.IEnumerable<TharnBlueprint>
{
    /// <summary>
    /// Sets the order of loading: the seven collections it takes must be ready first, and
    /// ShardsCollection.CollectFrom can come only after it, as it takes the result.
    /// </summary>
    public static Validated<TharnBlueprintCollection> LoadFrom(
        ICatalog catalog,
        AbilityDescriptionCollection abilities,
        AbilitySlotDescriptionCollection abilitySlots,
        PerkDescriptionCollection perks,
        WeaponDescriptionCollection weapons,
        ArmorBlueprintCollection armors,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails) => throw Open.Shape;
    public Option<TharnBlueprint> Find(ItemBlueprintId id) => throw Open.Shape;
    /// <summary>
    /// The prefix ignores letter case in its own equality, so a name from a detail need not be
    /// spelled exactly as in the blueprint.
    /// </summary>
    public Option<TharnBlueprint> Find(TharnBalancePrefix balancePrefix) => throw Open.Shape;
    public Validated<TharnBlueprint> GetValidated(ItemBlueprintId id) => throw Open.Shape;
    public IEnumerator<TharnBlueprint> GetEnumerator() => throw Open.Shape;
    /// <summary>
    /// Forwards to the typed enumerator, so both forms walk the same blueprints.
    /// </summary>
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class Shard
{
    public Rarity Rarity => throw Open.Shape;
    public Currency Currency => throw Open.Shape;
}

public sealed class ShardsCollection
{
    /// <summary>
    /// Built from the creatures' blueprints and not from the catalog, so it has to wait for them.
    /// </summary>
    public static Validated<ShardsCollection> CollectFrom(TharnBlueprintCollection tharns) => throw Open.Shape;
    /// <summary>
    /// An Option, since a currency need not belong to a shard.
    /// </summary>
    public Option<Shard> FindBy(Currency currency) => throw Open.Shape;
}

public sealed class GearScoreGroups
{
    public static Validated<GearScoreGroups> Create(ICatalog catalog) => throw Open.Shape;
}

/// <summary>Tells what an unlocking cost.</summary>
public delegate void UnlockCallback(IReadOnlyCollection<Resource> spent, ITharnAnalytics? analytics, Option<TharnAnalyticsTransaction> transaction);

public sealed class ItemCreationContext;

/// <summary>A creature that a player owns.</summary>
public sealed class Tharn
{
    /// <summary>
    /// Has the same parameters as Restore, so the compiler won't notice a mix-up of the two. The
    /// context may be null; one context can be shared when many creatures of the same inventory are
    /// built.
    /// </summary>
    public static Tharn New(
        ITharnCatalog catalog, TharnInventory inventory, Func<ExperimentId, Option<ExperimentGroup>> experiments, ItemUnion item, ItemCreationContext? context) =>
        throw Open.Shape;
    public static Tharn Restore(
        ITharnCatalog catalog, TharnInventory inventory, Func<ExperimentId, Option<ExperimentGroup>> experiments, ItemUnion item, ItemCreationContext? context) =>
        throw Open.Shape;
    /// <summary>
    /// Works on a bare item, so it can sort items before a creature is made of any.
    /// </summary>
    public static bool IsTharnItem(ITharnCatalog catalog, ItemUnion item) => throw Open.Shape;
    public ItemId Id => throw Open.Shape;
    public TharnBlueprint Blueprint => throw Open.Shape;
    /// <summary>
    /// Names the kind in the catalog, while Id names the one item that the player owns. Slots and
    /// details take creatures by the latter or by the object.
    /// </summary>
    public ItemBlueprintId TharnBlueprintId => throw Open.Shape;
    public TharnBalancePrefix BalancePrefix => throw Open.Shape;
    public int Level => throw Open.Shape;
    public int Grade => throw Open.Shape;
    public int ExpToNextLevel => throw Open.Shape;
    public TharnSize Size => throw Open.Shape;
    public Currency ShardsKind => throw Open.Shape;
    public IReadOnlyList<Ability> Abilities => throw Open.Shape;
    public IReadOnlyList<AbilitySlot> AbilitySlots => throw Open.Shape;
    public DetailSlot<WeaponDetailBlueprint>[] WeaponSlots => throw Open.Shape;
    public DetailSlot<ArmorDetailBlueprint>[] ArmorSlots => throw Open.Shape;
    /// <summary>
    /// Can be set, unlike the properties around it; the empty Option stands for no behaviour.
    /// </summary>
    public Option<string> BotBehaviour { get => throw Open.Shape; set => throw Open.Shape; }
    public int AddExp(int amount, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction = null) => throw Open.Shape;
    /// <summary>
    /// Takes the wallet and demands analytics. ForceToLevel gets neither, so it has nothing to
    /// charge or report with.
    /// </summary>
    public void Upgrade(TharnWallet wallet, ITharnAnalytics analytics) => throw Open.Shape;
    public void ForceToLevel(int level) => throw Open.Shape;
    public void ResetCache() => throw Open.Shape;
}

public sealed class Ability
{
    public AbilityType Type => throw Open.Shape;
    public AbilityDescription Description => throw Open.Shape;
    /// <summary>
    /// An ability may have no item and then no id, so it can't be looked up in maps keyed by item
    /// id.
    /// </summary>
    public Option<ItemId> Id => throw Open.Shape;
    public LockComponent<Ability> Lock => throw Open.Shape;
    public bool IsNative => throw Open.Shape;
}

public sealed class AbilitySlot
{
    public int Number => throw Open.Shape;
    /// <summary>
    /// Empty when nothing is installed, so check it before reading the ability.
    /// </summary>
    public Option<Ability> Ability => throw Open.Shape;
    public LockComponent<AbilitySlot> Lock => throw Open.Shape;
    public void Install(Ability ability, ITharnAnalytics? analytics) => throw Open.Shape;
    public void Uninstall(ITharnAnalytics? analytics) => throw Open.Shape;
}

public sealed class LockComponent<TEntity>
{
    public bool IsUnlocked => throw Open.Shape;
    public bool IsLocked => !IsUnlocked;
    public bool IsUnlockedByNonTriggeredStrategies => throw Open.Shape;
    public void Unlock() => throw Open.Shape;
    public bool IsReadyForUnlock(TharnPlayer player) => throw Open.Shape;
    public bool TryUnlock(TharnPlayer player, ITharnAnalytics analytics) => throw Open.Shape;
    public bool TryUnlockViaTriggeredStrategies(TharnPlayer player, ITharnAnalytics analytics) => throw Open.Shape;
}

/// <summary>
/// Typed by its blueprint, so weapon and armor slots can't be mixed up in one array. It tells
/// whether a detail is installed, but not which.
/// </summary>
public sealed class DetailSlot<TBlueprint>
    where TBlueprint : IDetailBlueprint
{
    public int Number => throw Open.Shape;
    public bool IsDetailInstalled => throw Open.Shape;
}

public sealed class WeaponDetail
{
    public ItemId Id => throw Open.Shape;
    public WeaponDetailBlueprint Blueprint => throw Open.Shape;
    /// <summary>
    /// No slot number is passed; the detail's blueprint carries one in Slot.
    /// </summary>
    public void InstallTo(Tharn tharn) => throw Open.Shape;
}

public sealed class ArmorDetail
{
    public ItemId Id => throw Open.Shape;
    public ArmorDetailBlueprint Blueprint => throw Open.Shape;
    public void InstallTo(Tharn tharn) => throw Open.Shape;
}
