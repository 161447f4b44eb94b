/*
 * Joins a money price and a shard price that are alternatives: covering one is enough. The
 * constructors let PriceData set each price against the wallet, and a part stays null where there
 * is no such price. Type reads which parts are present, and CompareTo, with the operators built on
 * it, sorts by that first.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// A thing that may cost money, shards or either. Prices sort by their kind, then by amount. Today's screens show a
/// <see cref="PriceData"/>.
/// </summary>
public readonly record struct ComplexPrice(PriceData? Money, PriceData? Shards) : IComparable<ComplexPrice>
{
    public ComplexPrice(TharnWallet wallet, Option<Price> moneyPrice) : this(PriceData.FromMoney(wallet, moneyPrice), null)
    {
    }

    public ComplexPrice(TharnWallet wallet, Option<Price> moneyPrice, Option<Price> shardPrice, Rarity shardRarity)
        : this(
            PriceData.FromMoney(wallet, moneyPrice),
            shardPrice.TryGetValue(out var shards) ? PriceData.FromShards(wallet, shards.Amount, shards.Currency, shardRarity) : null)
    {
    }

    /// <summary>In the order of sorting.</summary>
    public enum ComplexPriceType
    {
        /// <summary>
        /// CompareTo subtracts these numbers, so renumbering changes the sorting.
        /// </summary>
        None = 0,
        Soft = 1,
        SoftAndShards = 2,
        Hard = 3,
        HardAndShards = 4,
        Shards = 5,
    }

    /// <summary>
    /// False where both parts are null.
    /// </summary>
    public bool IsAffordable => Shards is { IsAffordable: true } || Money is { IsAffordable: true };

    /// <summary>
    /// Arms are tried in order: soft money is taken first, so the bare { } arms get the other
    /// money.
    /// </summary>
    public ComplexPriceType Type => (Money, Shards) switch
    {
        ({ CurrencyType: CurrencyType.Soft }, null) => ComplexPriceType.Soft,
        ({ CurrencyType: CurrencyType.Soft }, _) => ComplexPriceType.SoftAndShards,
        ({ }, null) => ComplexPriceType.Hard,
        ({ }, _) => ComplexPriceType.HardAndShards,
        (null, { }) => ComplexPriceType.Shards,
        _ => ComplexPriceType.None,
    };

    /// <summary>
    /// Money counts where both are present: 500 soft or 20 shards sorts as 500.
    /// </summary>
    private int SortingPrice => (Money ?? Shards)?.Price ?? 0;

    public static bool operator <(ComplexPrice left, ComplexPrice right) => left.CompareTo(right) < 0;

    public static bool operator >(ComplexPrice left, ComplexPrice right) => left.CompareTo(right) > 0;

    public static bool operator <=(ComplexPrice left, ComplexPrice right) => left.CompareTo(right) <= 0;

    public static bool operator >=(ComplexPrice left, ComplexPrice right) => left.CompareTo(right) >= 0;

    /// <summary>
    /// 900 soft comes before 5 hard, as 1 - 3 is negative. Zero doesn't mean equal: 500 soft gives
    /// 0 against another 500 soft, even if their wallets differ.
    /// </summary>
    public int CompareTo(ComplexPrice other) => Type != other.Type ? Type - other.Type : SortingPrice.CompareTo(other.SortingPrice);
}
