using System.Collections;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Analytics;

/// <summary>One thing that an operation wants analytics to know; its properties may be added until the operation ends.</summary>
public interface IAnalyticsAction
{
    AnalyticsActionCustomProperties Properties { get; }

    void Accept(IAnalyticsActionVisitor visitor);
}

/// <summary>Turns actions into what an analytics service wants.</summary>
public interface IAnalyticsActionVisitor
{
    void Visit(TrackAnalyticsEventAction action);

    void Visit(AttachProperties action);

    void Visit(AttachEntityAttributes action);

    void Visit(ResourceMovement action);
}

/// <summary>
/// Gathers what a player gained and paid in one go. Each operation returns the recorded movement, which can get properties of its own.
/// </summary>
public interface IResourceMovementAnalyticsAction : IAnalyticsAction
{
    IAnalyticsAction TrackIncome(int amount, Currency currency);

    IAnalyticsAction TrackIncome(int amount, Currency currency, CurrencySource source);

    IAnalyticsAction TrackOutcome(int amount, Currency currency);

    IAnalyticsAction TrackOutcome(int amount, Currency currency, CurrencySource source);

    IAnalyticsAction TrackOutcome(SpentMoney money);

    IAnalyticsAction TrackIncome(Resource resource);

    IAnalyticsAction TrackOutcome(Resource resource);
}

/// <summary>The named values of an action; setting one returns the same object, so that calls can be chained.</summary>
public readonly struct AnalyticsActionCustomProperties(Dictionary<string, object> properties) : IEnumerable<KeyValuePair<string, object>>
{
    public AnalyticsActionCustomProperties Set(string name, int value) => Store(name, value);

    public AnalyticsActionCustomProperties Set(string name, long value) => Store(name, value);

    public AnalyticsActionCustomProperties Set(string name, string value) => Store(name, value);

    public AnalyticsActionCustomProperties Set(string name, IReadOnlyList<string> value) => Store(name, value);

    public AnalyticsActionCustomProperties Set(string name, float value) => Store(name, value);

    public AnalyticsActionCustomProperties Set(string name, double value) => Store(name, value);

    /// <summary>Analytics expects a flag as the text "true" or "false".</summary>
    public AnalyticsActionCustomProperties Set(string name, bool value) => Store(name, value ? "true" : "false");

    public IEnumerator<KeyValuePair<string, object>> GetEnumerator() => properties.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private AnalyticsActionCustomProperties Store(string name, object value)
    {
        properties[name] = value;
        return this;
    }
}
