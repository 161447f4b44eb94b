// The shapes that the features share. Whoever builds a type for real deletes its shape here; the folder is empty when the model is whole.
#pragma warning disable CS9113, CS0067, IDE0060
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

public class TharnException(string message) : NexarchException(message);

public static class TharnCurrency
{
    public static readonly Currency Soft = Currency.ValueOf("soft"), Hard = Currency.ValueOf("hard"), GachaKey = Currency.ValueOf("gacha_key");

    /// <summary>Stands in catalog prices for a creature's own shard currency.</summary>
    public static readonly Currency ShardPlaceholder = Currency.ValueOf("shard");

    public static readonly IReadOnlyList<Currency> All = [Soft, Hard, GachaKey];
}

/// <summary>Runs a parsing function that goes on after a bad value, and gives its result or every error that it met.</summary>
public static class Protected
{
    public static Validated<T> Result<T>(Func<Protector, T> builder) => throw Open.Shape;

    public sealed class Protector
    {
        /// <summary>The value of a success; the type's default, with its errors kept, for a failure.</summary>
        public T Strip<T>(Validated<T> validated) => throw Open.Shape;
    }
}

public static class ValidationErrors
{
    public static void AddError(ref List<ValidationError>? list, string property, string message, IErrorLocation location) => throw Open.Shape;

    public static void AddErrors(ref List<ValidationError>? list, IEnumerable<ValidationError> errors) => throw Open.Shape;
}

public static class ValidationUtils
{
    public static Validated<int> Positive(int value, string propertyName, IErrorLocation location) => throw Open.Shape;

    public static Validated<int> NotNegative(int value, string propertyName, IErrorLocation location) => throw Open.Shape;

    public static Validated<int> ShouldHasRangeIntAttr(ItemBlueprint blueprint, BundlePath path, int min, int max) => throw Open.Shape;

    public static Validated<TimeSpan> ShouldHasTimeSpanAttr(IBundleAttributeProvider attributes, BundlePath path, IErrorLocation location) => throw Open.Shape;

    public static Validated<TimeSpan> ShouldHasTimeSpanAttr(
        IBundleAttributeProvider attributes, BundlePath path, IErrorLocation location, TimeSpan defaultValue) => throw Open.Shape;

    public static Validated<DateTimeOffset> ShouldHasDateTimeAttr(ItemBlueprint blueprint, BundlePath path) => throw Open.Shape;

    public static Validated<Option<DateTimeOffset>> ShouldHasDateTimeOptAttr(
        IBundleAttributeProvider bundle, BundlePath path, IErrorLocation location) => throw Open.Shape;

    public static Validated<DateRange> ShouldHasDateRangeAttrs(ItemBlueprint blueprint, BundlePath start, BundlePath end) => throw Open.Shape;

    public static Validated<Option<T>> ShouldHasOptEnumAttr<T>(IBundleAttributeProvider attributes, BundlePath path, IErrorLocation location)
        where T : struct, Enum => throw Open.Shape;

    public static Validated<int[]> GetArrayOfInt(
        IBundleAttributeProvider bundle, BundlePath path, IErrorLocation location, int[] defaultValue) => throw Open.Shape;
}

/// <summary>Where errors of the catalog's settings stand.</summary>
public static class Settings
{
    public static readonly IErrorLocation ErrorLocation = new CustomErrorLocation("Settings");
}

/// <summary>A catalog value with variants for groups of an experiment.</summary>
public sealed record AbTestedValue<T>(T Default, IReadOnlyDictionary<ExperimentGroup, T> Groups)
{
    public T Resolve(Option<ExperimentGroup> group) => throw Open.Shape;
}

public static class AbTestedValueExtensions
{
    public static Validated<Option<AbTestedValue<bool>>> ShouldHasOptAbTestedBoolAttr(this ItemBlueprint blueprint, BundlePath path) => throw Open.Shape;
}

public static class AttributesUtils
{
    public static IReadonlyBundle MergeAttributes(Option<ItemBlueprint> @base, Option<ItemBlueprint> overriding) => throw Open.Shape;
}

public sealed class RequiredPlayerLevel
{
    public bool IsEmpty => throw Open.Shape;

    public static RequiredPlayerLevel From(IBundleAttributeProvider attributes, BundlePath? prefix = null) => throw Open.Shape;

    public Option<int> Resolve(ExperimentsSnapshot experiments) => throw Open.Shape;
}

public static class PriceUtils
{
    public static Validated<Option<Price>> ParseTharnCurrencyPrice(
        IErrorLocation location, IBundleAttributeProvider attributes, BundlePath amountPath, BundlePath currencyPath) => throw Open.Shape;
}

public sealed class CurrenciesCollection
{
    public bool IsWellKnownCurrency(Currency currency) => throw Open.Shape;
}

/// <summary>The parsed game catalog: every feature reads its piece of it.</summary>
public interface ITharnCatalog
{
    ICatalog Raw { get; }
    TharnBlueprintCollection Tharns { get; }
    Option<BattleChestDescription> BattleChest { get; }
    TutorialConfig Tutorial { get; }
    PromoVideoConfig PromoVideo { get; }
    GearScoreGroups GearScoreGroups { get; }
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
    public ExperimentsSnapshot Experiments => experiments;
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

public sealed class PlayerBattleStatistics
{
    public int GamesCount => throw Open.Shape;
}

public sealed class PlayerPayments
{
    public bool HasPurchased => throw Open.Shape;
    public double PaymentSum => throw Open.Shape;
    public double PaymentMax => throw Open.Shape;
    public int GetPaymentSumPeriod(int periodDays, DateTimeOffset now) => throw Open.Shape;
}

public sealed class TharnInventory(ITharnCatalog catalog, Func<ExperimentId, Option<ExperimentGroup>> experiments, InventoryUnion inventory)
{
    public InventoryUnion Raw => inventory;
    public Tharn GetTharn(ItemId id) => throw Open.Shape;
    public IReadOnlyList<Tharn> FindAllTharn() => throw Open.Shape;
    public Tharn GrantTharn(ITharnAnalytics? analytics, ItemBlueprintId blueprintId, int level, TharnAnalyticsTransaction? transaction) => throw Open.Shape;
    public WeaponDetail GrantWeaponDetail(WeaponDetailBlueprint blueprint) => throw Open.Shape;
    public ArmorDetail GrantArmorDetail(ArmorDetailBlueprint blueprint) => throw Open.Shape;
    public WeaponDetail GetWeaponDetail(ItemId id) => throw Open.Shape;
    public ArmorDetail GetArmorDetail(ItemId id) => throw Open.Shape;
    public IReadOnlyDictionary<ItemId, ItemId> ResolveInstalledAbilities() => throw Open.Shape;
    public int CountTharnsWithType(TharnBalancePrefix balancePrefix) => throw Open.Shape;
    public int DetailsCountOf(IDetailBlueprint blueprint) => throw Open.Shape;
}

public sealed class TharnWallet(ITharnCatalog catalog, WalletUnion wallet)
{
    public WalletUnion Raw => wallet;
    public int Soft => throw Open.Shape;
    public int Hard => throw Open.Shape;
    public int this[Currency currency] => throw Open.Shape;
    public bool CanAfford(Price price) => throw Open.Shape;
    public void Withdraw(Price price, out IReadOnlyCollection<SpentMoney> spent) => throw Open.Shape;
    public void Withdraw(int amount, Currency currency, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction) => throw Open.Shape;
    public void Grant(Money money, CurrencySource source) => throw Open.Shape;
}

public sealed class TharnRewardLimit
{
    public void GrantWithLimit(Money money, CurrencySource source) => throw Open.Shape;
}

public sealed class DropTeam(TharnInventory inventory, ITharnCatalog catalog)
{
    public IEnumerable<Tharn> FindAllInstalledTharn() => throw Open.Shape;
    public IEnumerable<DropTeamSlot> FindAllOpenSlots() => throw Open.Shape;
    public bool IsSlotClosed(int number) => throw Open.Shape;
    public void UnlockSlot(int number) => throw Open.Shape;
    public void InstallTharnToSlot(int number, ItemId tharnId) => throw Open.Shape;
}

public sealed class DropTeamSlot;

public sealed class LootBoxManager(TharnInventory inventory, WalletUnion wallet, ITharnCatalog catalog)
{
    public LootBoxUnionOpeningResult Open(
        LootBoxId id, ITharnAnalytics analytics, IQuestCounters questCounters, bool removeJokers, TharnAnalyticsTransaction transaction) =>
        throw global::Tharn.Meta.Open.Shape;
}

public sealed record TharnAnalyticsTransaction(string Id, string Type, string Name)
{
    public TharnAnalyticsTransaction(string type, string name) : this("", type, name) { }

    public TharnAnalyticsTransaction(string type) : this("", type, type) { }
}

/// <summary>What an operation tells analytics, in the game's words.</summary>
public interface ITharnAnalytics
{
    TharnAnalyticsAction TrackIncome(Resource resource, TharnAnalyticsTransaction? transaction = null);
    void TrackOutcome(IEnumerable<Resource> resources, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null);
    void TrackExchange(
        IEnumerable<Resource> outcomes, Resource income, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null);
    TharnAnalyticsAction TrackAction(string action, ActionObject @object, Option<ActionThing> oldThing, Option<ActionThing> newThing);
    TharnAnalyticsAction TrackPlayerEvent(string name);
}

public sealed class TharnAnalyticsAction(IAnalyticsAction action)
{
    public AnalyticsActionCustomProperties Properties => action.Properties;
}

/// <summary>Something that a player gained or paid, in the words of analytics.</summary>
public sealed record Resource(string Type, string Name, int Amount = 1)
{
    public Option<string> Source { get; init; }

    public Option<ItemId> ContentId { get; init; }

    public static readonly IReadOnlyCollection<Resource> Free = [];

    public static implicit operator Resource(Money money) => throw Open.Shape;

    public static implicit operator Resource(SpentMoney money) => throw Open.Shape;

    public static Resource TharnExp(int amount) => new("exp", "exp", amount);
}

public sealed record ActionObject(ItemId Id)
{
    public ActionObject(Tharn tharn) : this(tharn.Id) { }
}

public sealed record ActionThing(string Name, Option<ItemId> Id)
{
    public static ActionThing Ability(Ability ability) => throw Open.Shape;
}
