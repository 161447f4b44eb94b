namespace Tharn.Meta;

/// <summary>Where money of the game came from, besides the framework's own sources.</summary>
public static class TharnCurrencySource
{
    public static readonly CurrencySource HardToSoftConversion =
        CurrencySource.UserCurrencyConversion(1, TharnCurrency.Hard, TharnCurrency.Soft);

    public static readonly CurrencySource RegularChest = CurrencySource.UserCurrencySource(2, "regular_chest");

    public static readonly CurrencySource BattleChest = CurrencySource.UserCurrencySource(3, "battle_chest");

    /// <summary>The order in which a wallet spends: what was paid for goes first.</summary>
    public static readonly CurrencySourcePriority WithdrawOrder = CurrencySourcePriority.Create(
        CurrencySource.Paid,
        HardToSoftConversion,
        RegularChest,
        BattleChest,
        CurrencySource.Free,
        CurrencySource.LootBox,
        CurrencySource.Farm,
        CurrencySource.AdminPanel);

    public static CurrencySource Conversion(Currency from, Currency to) => from == TharnCurrency.Hard && to == TharnCurrency.Soft
        ? HardToSoftConversion
        : throw new TharnException($"Unexpected conversion from {from.Name} to {to.Name}.");
}
