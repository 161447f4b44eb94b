using Client.Content;
using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="IBattlePassWindow"/>
public sealed class BattlePassWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, BattlePassDb battlePassDb,
    ITharnDb tharnDb)
    : BaseWindow<BattlePassWidget>(prefabsProvider, uiRootProvider, "battlepass.prefab", true, uiPoolManager), IBattlePassWindow
{
    private readonly SortedDictionary<int, BattlePassLevelRewardWidget> _levelItems = [];
    private int _currentLevel;

    /// <summary>The hint for the first row that has something to collect.</summary>
    private TutorialFlagType? _reward;

    public UIMessage Info { get; } = new();

    public UIMessage<BattlepassLineKind, int> ClaimLevel { get; } = new();

    public UIMessage<BattlepassLineKind> ClaimLine { get; } = new();

    public UIMessage BuyBattlePass { get; } = new();

    public UIMessage ToQuests { get; } = new();

    public UIMessage BuyLevel { get; } = new();

    public void SetSeasonProgress(int seasonDbId, int seasonNumber, int currentPoints, int maxPoints, int level, int maxLevel)
    {
        Widget.SetSeasonActive(true);
        var name = battlePassDb.GetSeasonName(seasonDbId, seasonNumber);
        if (level == maxLevel) Widget.BattlePassBar.SetMaxSeasonLevel(name, level);
        else Widget.BattlePassBar.SetSeasonProgress(name, currentPoints, maxPoints, level);
    }

    public void SetQuestData(bool questsAreEnabled, int questCount, bool hasNews)
    {
        Widget.ToQuestsButton.SceneObject.Active = questsAreEnabled;
        Widget.QuestsNotification.Show(hasNews);
        Widget.QuestsGlare.Active = hasNews;
        Widget.ToQuestButtonLabel.Localize("battlepass.button.questcount", questCount);
    }

    public void UpdateTimer(TimeSpan timer) => Widget.BattlePassBar.Timer.Show(timer);

    public void SetSeasonEnds(bool battlePassIsBought, int seasonDbId, int seasonNumber, int level, int maxLevel)
    {
        Widget.SetSeasonActive(false);
        _reward = null;
        Widget.BattlePassSeasonEnds.SetSeasonEnds(
            battlePassIsBought, battlePassDb.GetSeasonName(seasonDbId, seasonNumber), level, maxLevel);
    }

    public void SetRewardsByLevel(
        IReadOnlyDictionary<int, BattlePassLevelReward> rewardsByLevel, int currentLevel, bool paidLineIsBought, bool passIsSold,
        bool lastLevelIsPurchased, ICommonTooltipPopup tooltipPopup)
    {
        _currentLevel = currentLevel;
        // What the last season had more of.
        foreach (var level in _levelItems.Keys.Except(rewardsByLevel.Keys).ToList()) ReturnRow(level);
        foreach (var (level, reward) in rewardsByLevel)
        {
            if (!_levelItems.TryGetValue(level, out var row))
            {
                _levelItems[level] = row = UIPoolManager!.Get<BattlePassLevelRewardWidget>(
                    UiPoolManager.BattlePassLevelReward, Widget.RewardsContainer, true);
            }
            row.SetLevel(level,
                reward.Free.State is not (BattlePassRewardContainerState.Locked or BattlePassRewardContainerState.NoRewardsLocked));
            var isNew = lastLevelIsPurchased && level == currentLevel;
            Fill(row, row.FreeRewardContainer, reward.Free, BattlepassLineKind.Regular, level, isNew, tooltipPopup);
            Fill(row, row.PaidRewardContainer, reward.Paid, BattlepassLineKind.Premium, level, isNew && paidLineIsBought, tooltipPopup);
        }

        var (free, paid) = (CountClaims(reward => reward.Free), CountClaims(reward => reward.Paid));
        Widget.SetClaims(free.Count, paid.Count, paidLineIsBought, passIsSold);
        _reward = free.Count > 0 ? TutorialFlagType.SeasonReward : paid.Count > 0 ? TutorialFlagType.PremiumSeasonReward : null;
        Widget.Scroll.Init([.. _levelItems.Values.Select(row => row.RectTransform)], false);
        var target = lastLevelIsPurchased ? currentLevel : Math.Min(currentLevel, Math.Min(free.First, paid.First));
        Widget.Scroll.SelectSlotAndSnapOnLeft(Math.Clamp(target - 1, 0, _levelItems.Count - 1));

        (int Count, int First) CountClaims(Func<BattlePassLevelReward, BattlePassLevelRewardData> line)
        {
            var levels = rewardsByLevel.Where(level => line(level.Value).State == BattlePassRewardContainerState.Claim)
                .Select(level => level.Key).ToList();
            return (levels.Count, levels.DefaultIfEmpty(int.MaxValue).Min());
        }
    }

    public void SetLevelPurchaseData(PriceData? price, int level)
    {
        Widget.BuyLevelButton.SceneObject.Active = price is not null;
        if (price is not { } known) return;
        Widget.BuyLevelButton.SetLook((int)(known.IsAffordable ? PopupButtonColor.Blue : PopupButtonColor.Short));
        Widget.BuyLevelButtonLabel.Localize("battlepass.skip.button", level);
        Widget.BuyLevelPrice.Show(known.Currency, known.Price);
        Widget.BuyLevelPriceColor.ApplyStyle(known.IsAffordable ? 0 : 1);
    }

    public void OnPurchase() => Widget.OnPurchase();

    public void ShowTutorialFlag(TutorialFlag flag) => FindPointer(flag.Settings.Type)?.Show();

    public bool PointToReward()
    {
        if (_reward is { } type) FindPointer(type)!.Show();
        return _reward is not null;
    }

    public void HideAllTutorialFlags()
    {
        foreach (var type in (TutorialFlagType[])[TutorialFlagType.SeasonQuest, TutorialFlagType.SeasonReward,
            TutorialFlagType.PremiumSeasonReward])
        {
            FindPointer(type)!.Hide();
        }
    }

    public override void Clear()
    {
        foreach (var level in _levelItems.Keys.ToList()) ReturnRow(level);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.BattlePassBar.BattlePassInfo.Clicked.AddListener(Info.Set);
        Widget.ClaimAllFreeRewardsButton.Clicked.AddListener(() => ClaimLine.Set(BattlepassLineKind.Regular));
        Widget.ClaimAllPaidRewardsButton.Clicked.AddListener(() => ClaimLine.Set(BattlepassLineKind.Premium));
        foreach (var button in (Button[])[Widget.NoFreeRewardsButton, Widget.NoPaidRewardsButton])
            button.Clicked.AddListener(() => Widget.MessageWidget.SendSmallMessage("battlepass.rewards.none"));
        foreach (var button in (Button[])[Widget.FreeIconButton, Widget.PaidIconButton])
            button.Clicked.AddListener(() => Widget.Scroll.SelectSlotAndSnapOnLeft(_currentLevel - 1));
        Widget.BuyBattlePassButton.Clicked.AddListener(BuyBattlePass.Set);
        Widget.ToQuestsButton.Clicked.AddListener(ToQuests.Set);
        Widget.BuyLevelButton.Clicked.AddListener(BuyLevel.Set);
    }

    private TutorialFlagWidget? FindPointer(TutorialFlagType type) => type switch
    {
        TutorialFlagType.SeasonQuest => Widget.SeasonTutorial,
        TutorialFlagType.SeasonReward => Widget.SeasonRewardTutorial,
        TutorialFlagType.PremiumSeasonReward => Widget.PremiumSeasonRewardTutorial,
        _ => null,
    };

    private void Fill(
        BattlePassLevelRewardWidget row, BattlePassRewardContainerWidget cell, BattlePassLevelRewardData data, BattlepassLineKind line,
        int level, bool isNew,
        ICommonTooltipPopup tooltipPopup)
    {
        cell.Show(data, isNew, () => ClaimLevel.Set(line, level), BuyBattlePass.Set);
        cell.Rewards.Show(
            UIPoolManager!, tharnDb, [.. data.Rewards.Order()], tooltipPopup, Widget.TooltipOrientationSettings,
            data.State == BattlePassRewardContainerState.Claimed, () => Widget.Scroll.SelectSlot(row.RectTransform, false));
    }

    private void ReturnRow(int level)
    {
        if (!_levelItems.Remove(level, out var row)) return;
        row.FreeRewardContainer.Rewards.Clear();
        row.PaidRewardContainer.Rewards.Clear();
        UIPoolManager!.ReturnToPool(row);
    }
}
