/*
 * Records the gains and payments of one transaction as a list of MovementEvent entries inside a
 * single ResourceMovement action. The Track overloads that take a currency translate it with
 * Reported and build a Resource; all overloads end in Record, which appends in call order. A
 * visitor receives only the movement as a whole and has to read the entries from Movements.
 * Properties can be set on the movement and on each entry separately.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Analytics;

/// <summary>Seen from the player.</summary>
public enum ResourceMovementDirection
{
    Income = 0,
    Outcome = 1,
}

/// <summary>What kind of operation moved the resources.</summary>
public sealed class ResourceMovementTransaction
{
    public static readonly ResourceMovementTransaction AdminPanel = new("admin_panel");

    /// <summary>
    /// The type doubles as the transaction: "shop" gives "shop" for both, and Id stays unset.
    /// </summary>
    public ResourceMovementTransaction(string type)
        : this(type, type)
    {
    }

    public ResourceMovementTransaction(string type, string transaction)
    {
        Type = Ensure.NotBlank(type, nameof(type));
        Transaction = Ensure.NotBlank(transaction, nameof(transaction));
    }

    public ResourceMovementTransaction(string type, string transaction, string id)
        : this(type, transaction) => Id = Option.Some(Ensure.NotBlank(id, nameof(id)));

    public string Type { get; }

    public string Transaction { get; }

    public Option<string> Id { get; }
}

/// <summary>
/// Everything that one transaction gave a player and took away, with the balances before it. The catalog's hard and soft currency are
/// reported under the fixed names "hard" and "soft".
/// </summary>
public sealed class ResourceMovement(
    PlayerId playerId,
    string eventId,
    ResourceMovementTransaction transaction,
    IReadOnlyDictionary<Currency, ResourceMovement.MoneyAmount> moneyContext,
    Currency hardCurrency,
    Currency softCurrency)
    : AnalyticsActionBase(Option.Some(playerId)), IResourceMovementAnalyticsAction
{
    /// <summary>
    /// Must equal the fixed currencies in CurrencyExtensions, which key the balances in
    /// MoneyContext; otherwise entries and balances would carry different names.
    /// </summary>
    private static readonly Currency Hard = Currency.ValueOf("hard");
    private static readonly Currency Soft = Currency.ValueOf("soft");

    private readonly List<MovementEvent> _movements = [];

    public IReadOnlyList<MovementEvent> Movements => _movements;

    public string EventId { get; } = eventId;

    public ResourceMovementTransaction Transaction { get; } = transaction;

    public IReadOnlyDictionary<Currency, MoneyAmount> MoneyContext { get; } = moneyContext;

    public IAnalyticsAction TrackIncome(int amount, Currency currency) => TrackIncome(Resource.From(amount, Reported(currency)));

    public IAnalyticsAction TrackIncome(int amount, Currency currency, CurrencySource source) =>
        TrackIncome(Resource.From(amount, Reported(currency), source));

    public IAnalyticsAction TrackOutcome(int amount, Currency currency) => TrackOutcome(Resource.From(amount, Reported(currency)));

    public IAnalyticsAction TrackOutcome(int amount, Currency currency, CurrencySource source) =>
        TrackOutcome(Resource.From(amount, Reported(currency), source));

    /// <summary>
    /// Unpacked rather than given to Resource.From, so that the currency still passes through
    /// Reported.
    /// </summary>
    public IAnalyticsAction TrackOutcome(SpentMoney money) => TrackOutcome(money.Amount, money.Currency, money.Source);

    /// <summary>
    /// A ready-made Resource is recorded as it is: one built from the catalog's hard currency keeps
    /// that currency's name instead of becoming "hard".
    /// </summary>
    public IAnalyticsAction TrackIncome(Resource resource) => Record(ResourceMovementDirection.Income, resource);

    public IAnalyticsAction TrackOutcome(Resource resource) => Record(ResourceMovementDirection.Outcome, resource);

    public override void Accept(IAnalyticsActionVisitor visitor) => visitor.Visit(this);

    /// <summary>
    /// If the catalog's hard currency is "gems", 5 gems are recorded as 5 "hard", while a currency
    /// that is neither hard nor soft keeps its name.
    /// </summary>
    private Currency Reported(Currency currency) => currency == hardCurrency ? Hard : currency == softCurrency ? Soft : currency;

    private MovementEvent Record(ResourceMovementDirection direction, Resource resource)
    {
        var movement = new MovementEvent(direction, resource);
        _movements.Add(movement);
        return movement;
    }

    /// <summary>How much of a currency a player had, and how much of that was paid for.</summary>
    public readonly record struct MoneyAmount(int Total, int Paid);

    /// <summary>
    /// Carries no player id of its own; the enclosing movement holds it.
    /// </summary>
    public sealed class MovementEvent(ResourceMovementDirection direction, Resource resource) : AnalyticsActionBase(default)
    {
        public ResourceMovementDirection Direction { get; } = direction;

        public Resource Resource { get; } = resource;

        /// <summary>
        /// The visitor interface has no overload for an entry, and entries are not registered as
        /// actions themselves, so visiting one is a programming error.
        /// </summary>
        public override void Accept(IAnalyticsActionVisitor visitor) =>
            throw new InvalidOperationException("This method should not be called");
    }
}
