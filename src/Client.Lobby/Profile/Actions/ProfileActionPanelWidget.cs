using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>What can be done with the shown thing and what it costs, or why nothing can be done.</summary>
public sealed class ProfileActionPanelWidget : Component
{
    private enum Look
    {
        LevelUp = 0,
        LevelUpUnaffordable = 1,
        Buy = 2,
        BuyUnaffordable = 3,
        Confirmation = 4,
        ConfirmationUnaffordable = 5,
        MaxLevel = 6,
        Locked = 7,
        RankUp = 8,
        RankUpUnaffordable = 9,
        BuyForShards = 10,
        Unlocked = 11,
        BuyForShardsUnaffordable = 12,
    }

    public StateStyleComponent PanelState = null!;
    public Text LockHeader = null!;
    public Text LockDescription = null!;
    public PurchaseButtonWidget PurchaseWidget = null!;
    public ProfileDnaProgressWidget ProfileDnaProgress = null!;

    /// <param name="tharnNameKey">Whose strands are counted.</param>
    /// <param name="price">What the player pays.</param>
    /// <param name="otherPrice">The other one of two. Above the button there is room for both.</param>
    public void SetBuyState(string? tharnNameKey, PriceData? price, PriceData? otherPrice, int walletStyle, int ownedShards)
    {
        var isForShards = price is { CurrencyType: CurrencyType.Shard };
        var (money, shards) = isForShards ? (otherPrice, price) : (price, otherPrice);
        PurchaseWidget.SetBuyState(money, isForShards);
        ProfileDnaProgress.Style.ApplyStyle(walletStyle);
        ProfileDnaProgress.SetHeader(tharnNameKey);
        ProfileDnaProgress.SetPrice(shards, DnaProgressBarColor.Progress, ownedShards, isAsked: isForShards);
        if (isForShards) Show(IsPayable(shards), Look.BuyForShards, Look.BuyForShardsUnaffordable);
        else Show(IsPayable(money), Look.Buy, Look.BuyUnaffordable);
    }

    /// <param name="tharnNameKey">Whose strands are counted.</param>
    /// <param name="price">Decides alone whether the level can be paid, where there is one.</param>
    public void SetLevelUpState(string? tharnNameKey, PriceData? price, PriceData? shards, int ownedShards)
    {
        var (money, _) = Split(price);
        PurchaseWidget.SetLevelUpState(money);
        ProfileDnaProgress.SetHeader(tharnNameKey);
        ProfileDnaProgress.SetPrice(shards, DnaProgressBarColor.LevelUp, ownedShards);
        Show(IsPayable(money ?? shards), Look.LevelUp, Look.LevelUpUnaffordable);
    }

    /// <param name="tharnNameKey">Whose strands are counted.</param>
    public void SetRankUpState(string? tharnNameKey, PriceData? price, int ownedShards)
    {
        var (money, shards) = Split(price);
        PurchaseWidget.SetRankUpState(money);
        ProfileDnaProgress.SetHeader(tharnNameKey);
        ProfileDnaProgress.SetPrice(shards, DnaProgressBarColor.RankUp, ownedShards);
        Show(IsPayable(money), Look.RankUp, Look.RankUpUnaffordable);
    }

    /// <summary>The player has seen the price and is asked whether he means it.</summary>
    public void SetConfirmationState(PriceData? price, PriceData? shards) =>
        Show(IsPayable(price) && IsPayable(shards), Look.Confirmation, Look.ConfirmationUnaffordable);

    /// <summary>Nothing can be done before something else has happened.</summary>
    public void SetLockedState(string? tharnNameKey, int ownedShards, string headerKey, string? descriptionKey, params object?[] parameters)
    {
        ShowWithoutPrice(Look.Locked, tharnNameKey, ownedShards);
        LockHeader.Localize(headerKey);
        if (descriptionKey is null) LockDescription.ShowNothing();
        else LockDescription.Localize(descriptionKey, parameters);
    }

    public void SetMaxLevelState(string? tharnNameKey, int ownedShards) => ShowWithoutPrice(Look.MaxLevel, tharnNameKey, ownedShards);

    public void SetUnlockedState() => PanelState.ApplyStyle((int)Look.Unlocked);

    private static (PriceData? Money, PriceData? Shards) Split(PriceData? price) =>
        price is { CurrencyType: CurrencyType.Shard } ? (null, price) : (price, null);

    private static bool IsPayable(PriceData? price) => price is null or { IsAffordable: true };

    private void Show(bool isPayable, Look payable, Look unaffordable) => PanelState.ApplyStyle((int)(isPayable ? payable : unaffordable));

    private void ShowWithoutPrice(Look look, string? tharnNameKey, int ownedShards)
    {
        PanelState.ApplyStyle((int)look);
        ProfileDnaProgress.SetHeader(tharnNameKey);
        ProfileDnaProgress.DrawNoPrice(ownedShards);
    }
}
