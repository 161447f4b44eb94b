using Client.Screens;
using Client.Texts;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>An amount of a currency.</summary>
public abstract class BaseCurrencyRewardContent : BaseRewardContent
{
    public Currency Type = TharnCurrency.Soft;
    public Rarity Rarity;

    protected override int KindOrder => 9;

    public static Rarity GetRarityByType(Currency currency) =>
        currency == TharnCurrency.Hard ? Rarity.Epic : currency == TharnCurrency.GachaKey ? Rarity.Rare : Rarity.Common;

    /// <summary>What players call it; empty for currencies without a name.</summary>
    public string GetHeaderLocalizationKey() =>
        Type == TharnCurrency.Hard ? LocalizationKeys.CurrencyHard
        : Type == TharnCurrency.Soft ? LocalizationKeys.CurrencySoft
        : Type == TharnCurrency.GachaKey ? LocalizationKeys.GachaKeys : "";

    protected override bool IsSameThing(BaseRewardContent other) => ((BaseCurrencyRewardContent)other).Type == Type;

    /// <summary>Amber first.</summary>
    protected override int CompareWithinKind(BaseRewardContent other) =>
        (((BaseCurrencyRewardContent)other).Type == TharnCurrency.Hard).CompareTo(Type == TharnCurrency.Hard);
}

public class CurrencyRewardContent : BaseCurrencyRewardContent
{
    public int Value;

    public static CurrencyRewardContent Create(Currency type, int value) =>
        new() { Type = type, Value = value, Rarity = GetRarityByType(type) };

    public override void Merge(BaseRewardContent other)
    {
        if (Equals(other)) Value += ((CurrencyRewardContent)other).Value;
    }
}

/// <summary>A random amount.</summary>
public class CurrencyRangeRewardContent : BaseCurrencyRewardContent
{
    public int MinValue;
    public int MaxValue;

    public static CurrencyRangeRewardContent Create(Currency type, int min, int max) =>
        new() { Type = type, MinValue = min, MaxValue = max, Rarity = GetRarityByType(type) };

    public override void Merge(BaseRewardContent other)
    {
        if (!Equals(other)) return;
        var range = (CurrencyRangeRewardContent)other;
        (MinValue, MaxValue) = (Math.Min(MinValue, range.MinValue), Math.Max(MaxValue, range.MaxValue));
    }
}
