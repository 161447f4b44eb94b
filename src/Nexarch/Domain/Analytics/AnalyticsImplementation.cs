/*
 * Turns the calls of one operation into action objects and keeps them in a single list, which
 * RegisteredActions exposes. The factory methods build an action, with the player's id where it
 * concerns the player, and pass it to Register. Register hands the same object back, so properties
 * set on it later also show up in the list. Nothing here locks, so one instance must not be used
 * from several threads at once.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;

namespace Nexarch.Domain.Analytics;

/// <summary>Gathers the analytics of one operation on one player; whoever runs the operation delivers them at its end.</summary>
public sealed class AnalyticsImplementation(PlayerId playerId, PlayerState player, ICatalog catalog) : IAnalytics
{
    /// <summary>
    /// Stays null until the first Register, so an operation that reports nothing allocates no list.
    /// </summary>
    private List<AnalyticsActionBase>? _actions;

    /// <summary>The actions in the order of their making.</summary>
    public IReadOnlyCollection<IAnalyticsAction> RegisteredActions => _actions is null ? [] : _actions;

    public IAnalyticsAction AttachProperties() => Register(new AttachProperties(playerId));

    public IAnalyticsAction TrackPlayerEvent(string name) =>
        Register(new TrackAnalyticsEventAction(Option.Some(playerId), Ensure.NotBlank(name, nameof(name))));

    public IAnalyticsAction TrackEvent(string name) =>
        Register(new TrackAnalyticsEventAction(default, Ensure.NotBlank(name, nameof(name))));

    public IAnalyticsAction AttachEntityAttributes(string entityName, string entityValue) => Register(new AttachEntityAttributes(
        Ensure.NotBlank(entityName, nameof(entityName)), Ensure.NotBlank(entityValue, nameof(entityValue))));

    public IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType) =>
        CreateResourceMovement(new ResourceMovementTransaction(transactionType));

    public IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType, string transaction) =>
        CreateResourceMovement(new ResourceMovementTransaction(transactionType, transaction));

    public IResourceMovementAnalyticsAction CreateResourceMovement(string transactionType, string transaction, string transactionId) =>
        CreateResourceMovement(new ResourceMovementTransaction(transactionType, transaction, transactionId));

    public IResourceMovementAnalyticsAction CreateResourceMovement(ResourceMovementTransaction transaction)
    {
        Ensure.NotNull(transaction, nameof(transaction));
        // The amounts are copied out of the wallet here, so create the movement before the
        // operation changes the wallet; otherwise the balances would already include the change.
        var balances = new Dictionary<Currency, ResourceMovement.MoneyAmount>();
        foreach (var description in catalog.Currencies)
        {
            if (description.IsContextTracked(out var tracked))
            {
                var wallet = player.LoadedPlayer.Wallet;
                // The wallet is asked under the catalog's own currency, but the amount is stored
                // under the tracked name: 50 of a Hard currency "gems" becomes the entry "hard"
                // with a Total of 50.
                balances[tracked] = new ResourceMovement.MoneyAmount(
                    wallet.GetAmountOf(description.Currency), wallet.GetAmountOf(CurrencySource.Paid, description.Currency));
            }
        }

        return Register(new ResourceMovement(
            playerId, Guid.NewGuid().ToString("N"), transaction, balances, catalog.GetHardCurrency(), catalog.GetSoftCurrency()));
    }

    private T Register<T>(T action)
        where T : AnalyticsActionBase
    {
        (_actions ??= []).Add(action);
        return action;
    }
}
