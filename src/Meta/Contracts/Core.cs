// The shapes that the features share. Whoever builds a type for real deletes its shape here; the folder is empty when the model is whole.
#pragma warning disable CS9113, CS0067, IDE0060
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>The parsed game catalog: every feature reads its piece of it.</summary>
public interface ITharnCatalog
{
    /// <summary>
    /// The catalog as the library knows it, for calls that do their own reading, such as
    /// CreateUpgradableTrait in ProgressionComponent.
    /// </summary>
    ICatalog Raw { get; }
    CurrencySettings Currency { get; }
    TharnBlueprintCollection Tharns { get; }
    /// <summary>
    /// An Option, like the other optional pieces here, so a reader has to decide what happens in a
    /// game without it.
    /// </summary>
    Option<BattleChestDescription> BattleChest { get; }
    TutorialConfig Tutorial { get; }
    PromoVideoConfig PromoVideo { get; }
    GearScoreGroups GearScoreGroups { get; }
    /// <summary>
    /// Its return type has no way to say that there is none, so use it for an id known to be a
    /// creature's and FindTharnBlueprint for any other.
    /// </summary>
    TharnBlueprint GetTharnBlueprint(ItemBlueprintId id);
    Option<TharnBlueprint> FindTharnBlueprint(ItemBlueprintId id);
    IReadOnlyCollection<ProductBlueprint> Products { get; }
    IReadOnlyCollection<OfferBlueprint> Offers { get; }
    VideoAdGlobalSettings VideoAdGlobalSettings { get; }
    RegularGiftSettings RegularGiftSettings { get; }
    BattleResultVideoAdSettings BattleResultVideoAdSettings { get; }
    PerkDescriptionCollection Perks { get; }
    WeaponDescriptionCollection Weapons { get; }
    DetailsCollection<WeaponDetailBlueprint> WeaponDetails { get; }
    DetailsCollection<ArmorDetailBlueprint> ArmorDetails { get; }
    ArmorBlueprintCollection Armors { get; }
    AbilityDescriptionCollection Abilities { get; }
    AbilitySlotDescriptionCollection AbilitySlots { get; }
    Option<TharnExpVideoAdSettings> TharnExpVideoAdSettings { get; }
    Option<CinemaVideoAdSettings> CinemaVideoAdSettings { get; }
    OfferVideoAdSettings OfferVideoAdSettings { get; }
    LeaguesConfig Leagues { get; }
    PushNotificationSettings PushNotificationSettings { get; }
    GachaConfig GachaConfig { get; }
    ShardsCollection Shards { get; }
    PremiumConfig PremiumConfig { get; }
    BattlepassConfig BattlepassConfig { get; }
    QuestConfig QuestConfig { get; }
    DamageTypeCollection DamageTypes { get; }
    RandomShopSchedule RandomShopSchedule { get; }
}

/// <summary>Everything of one player while an operation changes him.</summary>
public sealed class TharnPlayer(
    ITharnCatalog catalog, ProfileUnion profile, ExperimentsSnapshot experiments, InventoryUnion inventory, WalletUnion wallet, ScheduleUnion schedule)
    : ITharnPlayer
{
    public TharnProfile Profile => throw Open.Shape;
    public TharnInventory Inventory => throw Open.Shape;
    public TharnWallet Wallet => throw Open.Shape;
    public TharnRewardLimit RewardLimit => throw Open.Shape;
    public DropTeam DropTeam => throw Open.Shape;
    /// <summary>
    /// The snapshot that the player was built with; nothing is looked up anew here.
    /// </summary>
    public ExperimentsSnapshot Experiments => experiments;
    /// <summary>
    /// Like RewardLimit and RandomShop, this is not part of ITharnPlayer, so code that takes the
    /// interface can't reach it.
    /// </summary>
    public ScheduleUnion Schedule => schedule;
    public Shop Shop => throw Open.Shape;
    public TharnQuests Quests => throw Open.Shape;
    public BattlepassManager BattlepassManager => throw Open.Shape;
    public TharnPremium Premium => throw Open.Shape;
    public PlayerRandomShop RandomShop => throw Open.Shape;
}

/// <summary>What scripts and rules read of a player, be he live or a snapshot.</summary>
public interface ITharnPlayer
{
    TharnProfile Profile { get; }
    TharnInventory Inventory { get; }
    TharnWallet Wallet { get; }
    DropTeam DropTeam { get; }
    ExperimentsSnapshot Experiments { get; }
    Shop Shop { get; }
    TharnQuests Quests { get; }
    BattlepassManager BattlepassManager { get; }
    TharnPremium Premium { get; }
}

public sealed class TharnProfile(ITharnCatalog catalog, ProfileUnion profile)
{
    public BundleUnion Attributes => throw Open.Shape;
    public TharnPremium Premium => throw Open.Shape;
    /// <summary>
    /// May be empty, so check it before reading ActualLevel.
    /// </summary>
    public Option<PlayerLevelProgression> Progression => throw Open.Shape;
    public PlayerBattleStatistics BattleStatistics => throw Open.Shape;
    public PlayerPayments Payments => throw Open.Shape;
    public PlayerLeague League => throw Open.Shape;
    public int GetBuyCount(ProductId productId) => throw Open.Shape;
    public void IncrementBuyCount(ProductId productId) => throw Open.Shape;
}

public sealed class PlayerLevelProgression
{
    public int ActualLevel => throw Open.Shape;
}

/// <summary>
/// Experiments come as a function from an experiment's id to the player's group, and the group may
/// be empty; no whole snapshot is needed to build an inventory.
/// </summary>
public sealed class TharnInventory(ITharnCatalog catalog, Func<ExperimentId, Option<ExperimentGroup>> experiments, InventoryUnion inventory)
{
    /// <summary>
    /// What the constructor was given, for code that works on items without their game types.
    /// </summary>
    public InventoryUnion Raw => inventory;
    public Tharn GetTharn(ItemId id) => throw Open.Shape;
    public IReadOnlyList<Tharn> FindAllTharn() => throw Open.Shape;
    /// <summary>
    /// Neither a price nor a wallet is passed, so payment is the caller's business. Analytics and
    /// transaction may be null.
    /// </summary>
    public Tharn GrantTharn(ITharnAnalytics? analytics, ItemBlueprintId blueprintId, int level, TharnAnalyticsTransaction? transaction) => throw Open.Shape;
    public WeaponDetail GrantWeaponDetail(WeaponDetailBlueprint blueprint) => throw Open.Shape;
    public ArmorDetail GrantArmorDetail(ArmorDetailBlueprint blueprint) => throw Open.Shape;
    public WeaponDetail GetWeaponDetail(ItemId id) => throw Open.Shape;
    public ArmorDetail GetArmorDetail(ItemId id) => throw Open.Shape;
    public IReadOnlyDictionary<ItemId, ItemId> ResolveInstalledAbilities() => throw Open.Shape;
    public int CountTharnsWithType(TharnBalancePrefix balancePrefix) => throw Open.Shape;
    /// <summary>
    /// Asks for the interface, so weapon and armor details are counted through the same method.
    /// </summary>
    public int DetailsCountOf(IDetailBlueprint blueprint) => throw Open.Shape;
}

public sealed class TharnWallet(ITharnCatalog catalog, WalletUnion wallet)
{
    /// <summary>
    /// For callers that need the library's wallet, such as the constructor of LootBoxManager.
    /// </summary>
    public WalletUnion Raw => wallet;
    public int Soft => throw Open.Shape;
    public int Hard => throw Open.Shape;
    public int this[Currency currency] => throw Open.Shape;
    public bool CanAfford(Price price) => throw Open.Shape;
    /// <summary>
    /// Hands the spent money back and takes no analytics, so the caller has to report it. The other
    /// overload takes analytics and transaction itself.
    /// </summary>
    public void Withdraw(Price price, out IReadOnlyCollection<SpentMoney> spent) => throw Open.Shape;
    public void Withdraw(int amount, Currency currency, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction) => throw Open.Shape;
    public void Grant(Money money, CurrencySource source) => throw Open.Shape;
}

public sealed class TharnRewardLimit
{
    /// <summary>
    /// Takes the same arguments as TharnWallet.Grant, so the compiler won't notice if one is called
    /// in place of the other.
    /// </summary>
    public void GrantWithLimit(Money money, CurrencySource source) => throw Open.Shape;
}

public sealed class DropTeam(TharnInventory inventory, ITharnCatalog catalog)
{
    public IEnumerable<Tharn> FindAllInstalledTharn() => throw Open.Shape;
    public IEnumerable<DropTeamSlot> FindAllOpenSlots() => throw Open.Shape;
    public bool IsSlotClosed(int number) => throw Open.Shape;
    public void UnlockSlot(int number) => throw Open.Shape;
    /// <summary>
    /// Wants the id of the owned item and not that of the blueprint, which several creatures of one
    /// player may share.
    /// </summary>
    public void InstallTharnToSlot(int number, ItemId tharnId) => throw Open.Shape;
}

public sealed class DropTeamSlot;

public sealed class LootBoxManager(TharnInventory inventory, WalletUnion wallet, ITharnCatalog catalog)
{
    /// <summary>
    /// The body needs the full path. Inside this class the bare name Open means this method, and
    /// inside this namespace the bare name Tharn means the creature class, so only global:: leads
    /// to the right type.
    /// </summary>
    public LootBoxUnionOpeningResult Open(
        LootBoxId id, ITharnAnalytics analytics, IQuestCounters questCounters, bool removeJokers, TharnAnalyticsTransaction? transaction) =>
        throw global::Tharn.Meta.Open.Shape;
}

/// <summary>
/// Being a record, it is compared by value: two transactions with the same id, type and name are
/// equal.
/// </summary>
public sealed record TharnAnalyticsTransaction(string Id, string Type, string Name)
{
    /// <summary>
    /// Gives every such transaction the same id, so two of them with equal type and name can't be
    /// told apart.
    /// </summary>
    public TharnAnalyticsTransaction(string type, string name) : this("", type, name) { }

    /// <summary>
    /// The type serves as the name too: "shop" gives Type "shop" and Name "shop".
    /// </summary>
    public TharnAnalyticsTransaction(string type) : this("", type, type) { }
}

/// <summary>What an operation tells analytics, in the game's words.</summary>
public interface ITharnAnalytics
{
    /// <summary>
    /// Returns the action, so the caller can still add custom properties to it through Properties.
    /// </summary>
    TharnAnalyticsAction TrackIncome(Resource resource, TharnAnalyticsTransaction? transaction = null);
    TharnAnalyticsAction TrackOutcome(Resource resource, TharnAnalyticsTransaction? transaction = null);
    /// <summary>
    /// Returns nothing, unlike the overload for one resource; custom properties are set in the
    /// callback instead.
    /// </summary>
    void TrackOutcome(IEnumerable<Resource> resources, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null);
    /// <summary>
    /// Several resources may be paid, but just one is gained; a purchase with several gains does
    /// not fit into one call.
    /// </summary>
    void TrackExchange(
        IEnumerable<Resource> outcomes, Resource income, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null);
    /// <summary>
    /// Either thing may be empty, for example the old one when something is put into an empty
    /// place.
    /// </summary>
    TharnAnalyticsAction TrackAction(string action, ActionObject @object, Option<ActionThing> oldThing, Option<ActionThing> newThing);
    TharnAnalyticsAction TrackPlayerEvent(string name);
}

public sealed class TharnAnalyticsAction(IAnalyticsAction action)
{
    /// <summary>
    /// Passes on the properties of the wrapped action, so what is set here lands in the library's
    /// own action.
    /// </summary>
    public AnalyticsActionCustomProperties Properties => action.Properties;
}

/// <summary>Something that a player gained or paid, in the words of analytics.</summary>
public sealed record Resource(string Type, string Name, int Amount = 1)
{
    /// <summary>
    /// Not a constructor argument: set it in an initializer or a with expression, else it is the
    /// empty Option. It counts when two resources are compared.
    /// </summary>
    public Option<string> Source { get; init; }

    public Option<ItemId> ContentId { get; init; }

    /// <summary>
    /// Stands for "nothing was paid". LockComponent passes it on when it unlocks or gives something
    /// without a price, so callbacks get an empty collection and not null.
    /// </summary>
    public static readonly IReadOnlyCollection<Resource> Free = [];

    /// <summary>
    /// Both leave the amount at its default of 1. They are shared, so make a variant with a with
    /// expression.
    /// </summary>
    public static readonly Resource RegularGift = new("daily_chest", "daily_chest"), BattleChest = new("battle_chest", "battle_chest");

    /// <summary>
    /// Lets a Money stand where a Resource is asked for, as in a call of TrackIncome.
    /// </summary>
    public static implicit operator Resource(Money money) => throw Open.Shape;

    /// <summary>
    /// Fits the money that TharnWallet.Withdraw hands out. The language applies it to single
    /// values, so a collection has to be converted element by element, for example with Select.
    /// </summary>
    public static implicit operator Resource(SpentMoney money) => throw Open.Shape;

    /// <summary>
    /// 250 gives the type "exp", the name "exp" and the amount 250.
    /// </summary>
    public static Resource TharnExp(int amount) => new("exp", "exp", amount);
}

public sealed record ActionObject(ItemId Id)
{
    /// <summary>
    /// Takes just the id and keeps no hold on the creature, so two objects made from the same
    /// creature are equal.
    /// </summary>
    public ActionObject(Tharn tharn) : this(tharn.Id) { }
}

/// <summary>
/// The id may be empty because a thing can have a name without an item; Ability.Id is an Option as
/// well.
/// </summary>
public sealed record ActionThing(string Name, Option<ItemId> Id)
{
    public static ActionThing Ability(Ability ability) => throw Open.Shape;
}
