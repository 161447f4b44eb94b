using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// What a pair of amounts lacks, and what that costs in the hard currency. Screens get it with <see cref="PriceData.FromMoney"/>.
/// </summary>
/// <param name="ValueFrom">Hard currency for what is lacking of the soft one; 0 where that can't be had.</param>
/// <param name="ValueTo">What is lacking of the soft currency.</param>
public readonly record struct TharnMoneyConvertInfo(int ValueFrom, Currency CurrencyTo, int ValueTo, bool HaveMoney, bool CanConvert);

public static class TharnWalletExtension
{
    public static TharnMoneyConvertInfo GetConvertInfoFromHardToSoft(this TharnWallet wallet, TharnMoney price)
    {
        var currency = price.Soft > 0 ? TharnCurrency.Soft : TharnCurrency.Hard;
        if (wallet.CanAfford(price)) return new(0, currency, 0, true, false);
        var missing = price.Soft - wallet.Soft;
        var canConvert = missing > 0 && wallet.Converter.CanConvert(TharnCurrency.Hard, TharnCurrency.Soft, missing);
        var hard = canConvert ? wallet.Converter.GetRequiredSourceCurrency(TharnCurrency.Hard, TharnCurrency.Soft, missing).Value : 0;
        return new(hard, currency, missing, false, canConvert);
    }
}
