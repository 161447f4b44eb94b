/*
 * Ranks sources by their place in a list, so that sorting a wallet's sources gives the order of
 * payment.
 */
namespace Nexarch.Domain.Model.Wallets;

/// <summary>The order in which a wallet draws on the sources of its money; sources that are not listed come last, by number.</summary>
public sealed class CurrencySourcePriority : IComparer<CurrencySource>
{
    public static readonly CurrencySourcePriority Default =
        Create(CurrencySource.Paid, [CurrencySource.Free, CurrencySource.LootBox, CurrencySource.Farm, CurrencySource.AdminPanel]);

    private readonly Dictionary<CurrencySource, int> _priorities = [];

    private CurrencySourcePriority(IEnumerable<CurrencySource> sources)
    {
        var position = 0;
        // A source listed twice keeps its last position.
        foreach (var source in sources) _priorities[source] = position++;
    }

    public static CurrencySourcePriority Create(CurrencySource source, params CurrencySource[] sources) => new([source, .. sources]);

    public int Compare(CurrencySource? x, CurrencySource? y)
    {
        // Null sorts before any source, and two nulls are equal.
        if (x is null || y is null) return (x is null ? 0 : 1) - (y is null ? 0 : 1);

        // In Default, Paid has 0 and Free 1. Sources 101 and 102 both get int.MaxValue, so their
        // numbers decide.
        var byPriority = GetPriorityOf(x).CompareTo(GetPriorityOf(y));
        return byPriority != 0 ? byPriority : x.Value.CompareTo(y.Value);
    }

    private int GetPriorityOf(CurrencySource source) => _priorities.GetValueOrDefault(source, int.MaxValue);
}
