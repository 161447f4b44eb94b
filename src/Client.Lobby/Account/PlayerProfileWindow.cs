using Client.Kit;
using Client.Screens;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The rewards of all account levels, as a strip on the player's own screen.</summary>
public interface IPlayerProfileWindow : IExtendedWindow
{
    /// <param name="rewardsByLevel">In the order of the levels.</param>
    void SetRewardsByLevel(
        IReadOnlyDictionary<int, List<BaseRewardContent>> rewardsByLevel, int currentLevel, ICommonTooltipPopup tooltipPopup);
}

/// <inheritdoc cref="IPlayerProfileWindow"/>
public sealed class PlayerProfileWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BaseWindow<PlayerProfileWidget>(prefabsProvider, uiRootProvider, "playerprofilelevelrewards.prefab", false, uiPoolManager),
    IPlayerProfileWindow
{
    private readonly List<RewardByLevelWidget> _levels = [];

    public void SetRewardsByLevel(
        IReadOnlyDictionary<int, List<BaseRewardContent>> rewardsByLevel, int currentLevel, ICommonTooltipPopup tooltipPopup)
    {
        Clear();
        foreach (var (level, rewards) in rewardsByLevel)
        {
            var (item, isPassed) = (UIPoolManager!.Get<RewardByLevelWidget>(UiPoolManager.LevelReward, Widget.RewardsContainer, true),
                level <= currentLevel);
            item.SetLevel(level, isPassed);
            item.Button.Does(() =>
            {
                Widget.MessageWidget.SendVerySmallMessage(isPassed ? "tooltip.reward.acquired" : "tooltip.reward.lvlnotmet", level);
                Select();
            });
            item.Rewards.Show(
                UIPoolManager, tharnDb, [.. rewards.Order()], tooltipPopup, Widget.TooltipOrientationSettings, isPassed, Select);
            _levels.Add(item);

            void Select() => Widget.Scroll.SelectSlot(item.RectTransform, false);
        }

        Widget.Scroll.Init([.. _levels.Select(level => level.RectTransform)], false);
        if (_levels.Count > 0) Widget.Scroll.SelectSlotAndSnapOnLeft(Math.Clamp(currentLevel - 1, 0, _levels.Count - 1));
    }

    public override void Clear()
    {
        foreach (var level in _levels)
        {
            level.Rewards.Clear();
            UIPoolManager!.ReturnToPool(level);
        }

        _levels.Clear();
    }
}

/// <summary>The parts of <see cref="PlayerProfileWindow"/>.</summary>
public sealed class PlayerProfileWidget : Component
{
    public ProfileMessageWidget MessageWidget = null!;
    public Transform RewardsContainer = null!;
    public SmartScrollWidget Scroll = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
}

/// <summary>One account level and its rewards.</summary>
public sealed class RewardByLevelWidget : PoolObject
{
    public Button Button = null!;

    /// <summary>1 once the player has reached it.</summary>
    [Authored]
    private StateStyleComponent _state = null!;

    [Authored]
    private Text _level = null!;

    [Authored]
    private Transform _rewardContainer = null!;

    public RewardRow Rewards => field ??= new RewardRow(_rewardContainer);

    public void SetLevel(int level, bool isReached)
    {
        _level.Write(level);
        _state.ApplyStyle(isReached ? 1 : 0);
    }

    public override void Clear()
    {
        base.Clear();
        Button.Clicked.RemoveAllListeners();
    }
}
