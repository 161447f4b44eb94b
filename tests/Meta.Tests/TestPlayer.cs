/*
 * Joins an in-memory player, the game's view of him and a recording analytics in one object. The
 * constructor builds the catalog, creates the player from it, grants the money and then wraps his
 * profile, inventory, wallet and schedule as Live. Tests act on Live and pass this object where
 * the rules ask for analytics, then compare the texts in Told or look at Stored.
 */
using Nexarch.Domain.Analytics;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;

namespace Tharn.Meta.Tests;

/// <summary>A live player who is stored nowhere, with some money, and what the rules told analytics of him.</summary>
internal sealed class TestPlayer : ITharnAnalytics
{
    private readonly Player _player;

    public TestPlayer(TestCatalog catalog, params (string Currency, int Amount)[] money)
    {
        // The order matters: the player is created from the finished catalog. The money goes
        // straight to his wallet, past this object, so Told starts empty.
        Catalog = TharnCatalog.Create(catalog.Raw());
        _player = EphemeralPlayer.Create(Catalog.Raw, InventorySnapshot.Empty);
        foreach (var (currency, amount) in money) _player.Wallet.Grant(amount, Currency.ValueOf(currency), CurrencySource.Free, null);

        // The unions stand over the parts of _player, which is also what Stored takes its snapshot
        // from.
        Live = new TharnPlayer(
            Catalog,
            new ProfileUnion(_player.Profile),
            ExperimentsSnapshot.Empty,
            new InventoryUnion(_player.Inventory),
            new WalletUnion(_player.Wallet),
            new ScheduleUnion(_player.Schedule));
    }

    public ITharnCatalog Catalog { get; }

    public TharnPlayer Live { get; }

    /// <summary>"-30 soft", "+30 exp", "ability_mount: ram &gt; roar".</summary>
    public List<string> Told { get; } = [];

    public int this[string currency] => Live.Wallet[Currency.ValueOf(currency)];

    /// <summary>
    /// Passes this object as the analytics, so what the grant reports can be read in Told.
    /// </summary>
    public Tharn Grant(string creature, int level = 1) =>
        Live.Inventory.GrantTharn(this, ItemBlueprintId.ValueOf(creature), level, null);

    /// <summary>The player as he would be read back from the store.</summary>
    public TharnPlayerSnapshot Stored() => new(_player.CreateSnapshot(), PlayerDataVersion.Initial, Catalog);

    public TharnAnalyticsAction TrackPlayerEvent(string name) => Tell(name);

    public TharnAnalyticsAction TrackEvent(string name) => Tell(name);

    public TharnAnalyticsAction TrackIncome(Resource resource, TharnAnalyticsTransaction? transaction = null) =>
        Tell($"+{resource.Amount} {resource.Name}");

    public TharnAnalyticsAction TrackOutcome(Resource resource, TharnAnalyticsTransaction? transaction = null) =>
        Tell($"-{resource.Amount} {resource.Name}");

    public void TrackOutcome(
        IEnumerable<Resource> resources, Action<TharnAnalyticsAction>? properties = null, TharnAnalyticsTransaction? transaction = null)
    {
        foreach (var resource in resources) properties?.Invoke(TrackOutcome(resource, transaction));
    }

    public void TrackExchange(
        IEnumerable<Resource> outcomes, Resource income, Action<TharnAnalyticsAction>? properties = null,
        TharnAnalyticsTransaction? transaction = null)
    {
        TrackOutcome(outcomes, properties, transaction);
        properties?.Invoke(TrackIncome(income, transaction));
    }

    /// <summary>
    /// A missing thing reads as "nothing": mounting into an empty place gives "ability_mount:
    /// nothing &gt; roar". The object is left out of the text.
    /// </summary>
    public TharnAnalyticsAction TrackAction(
        string action, ActionObject @object, Option<ActionThing> oldThing, Option<ActionThing> newThing) =>
        Tell($"{action}: {oldThing.Map(thing => thing.Name).GetOrElse("nothing")} > {newThing.Map(thing => thing.Name).GetOrElse("nothing")}");

    /// <summary>
    /// Told keeps the order of the calls. The returned action lets the caller go on adding
    /// properties, but those do not show in Told.
    /// </summary>
    private TharnAnalyticsAction Tell(string text)
    {
        Told.Add(text);
        return new TharnAnalyticsAction(new TrackAnalyticsEventAction(default, text));
    }
}
