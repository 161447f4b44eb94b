using Client.Screens;
using Client.Texts;
using Nexarch.Domain.Model;
using Tharn.Meta.Model;

namespace Client.Lobby;

/// <summary>An amount of a currency.</summary>
public abstract class BaseCurrencyRewardContent : BaseRewardContent
{
    public Currency Type = TharnCurrency.Soft;
    public Rarity Rarity;

    public static Rarity GetRarityByType(Currency currency) =>
        currency == TharnCurrency.Hard ? Rarity.Epic : currency == TharnCurrency.GachaKey ? Rarity.Rare : Rarity.Common;

    /// <summary>What players call it; empty for currencies without a name.</summary>
    public string GetHeaderLocalizationKey() =>
        Type == TharnCurrency.Hard ? LocalizationKeys.CurrencyHard
        : Type == TharnCurrency.Soft ? LocalizationKeys.CurrencySoft
        : Type == TharnCurrency.GachaKey ? LocalizationKeys.GachaKeys : "";
}

public class CurrencyRewardContent : BaseCurrencyRewardContent
{
    public int Value;

    public static CurrencyRewardContent Create(Currency type, int value) => new() { Type = type, Value = value, Rarity = GetRarityByType(type) };
}

/// <summary>A random amount.</summary>
public class CurrencyRangeRewardContent : BaseCurrencyRewardContent
{
    public int MinValue;
    public int MaxValue;

    public static CurrencyRangeRewardContent Create(Currency type, int min, int max) =>
        new() { Type = type, MinValue = min, MaxValue = max, Rarity = GetRarityByType(type) };
}
