/*
 * Holds its own copy of the entries, so the live wallet can go on changing after the snapshot is
 * made.
 */
namespace Nexarch.Domain.Model.Wallets;

/// <summary>A wallet as it is stored.</summary>
public sealed class WalletSnapshot(IEnumerable<KeyValuePair<CurrencyWithSource, int>> money)
{
    public static readonly WalletSnapshot Empty = new([]);

    public IReadOnlyDictionary<CurrencyWithSource, int> Money { get; } = money.ToDictionary();

    public int this[Currency currency] => GetAmountOf(currency);

    /// <summary>
    /// No entry gives 0; a sum beyond int.MaxValue throws an OverflowException.
    /// </summary>
    public int GetAmountOf(Currency currency) => Money.Where(entry => entry.Key.Currency == currency).Sum(entry => entry.Value);

    public override string ToString() => "Money=" + string.Join(",", Money.Select(entry => $"{entry.Key}={entry.Value}"));
}
