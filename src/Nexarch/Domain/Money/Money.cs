using Nexarch.Common;

namespace Nexarch.Domain.Model;

/// <summary>An amount of one currency.</summary>
public sealed record Money(Currency Currency, int Amount);

/// <summary>What something costs in one currency.</summary>
public readonly record struct Price(int Amount, Currency Currency)
{
    public override string ToString() => $"Price: {Amount} {Currency}";
}

/// <summary>The prices of a catalog item: one for each currency that buys it.</summary>
public sealed class Prices(IEnumerable<Price> prices)
{
    public static readonly Prices Empty = new([]);

    public IReadOnlyList<Price> Values { get; } = Ensure.NotNull(prices, nameof(prices)).ToList();

    public Option<Price> FindPriceIn(Currency currency)
    {
        foreach (var price in Values)
        {
            if (price.Currency == currency) return Option.Some(price);
        }

        return default;
    }
}

/// <summary>A time span of the catalog; the end does not belong to it.</summary>
public readonly record struct DateRange
{
    public DateRange(DateTime start, DateTime end)
    {
        Ensure.That(start <= end, "A date range can't end before it starts.");
        Start = start;
        End = end;
    }

    public DateTime Start { get; }

    public DateTime End { get; }

    public override string ToString() => $"DateRange: [{Start:yyyyMMdd HH:mm:ss}, {End:yyyyMMdd HH:mm:ss})";
}
