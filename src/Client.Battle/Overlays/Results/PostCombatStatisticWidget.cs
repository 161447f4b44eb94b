using System.Numerics;
using Client.Content;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common;

namespace Client.Battle;

/// <summary>The root of the results: how it ended, and a page with the tables. A backend's result adds a page with the rewards.</summary>
public sealed class PostCombatStatisticWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private TeamMatchResultWidget _allyTeamInfo = null!;

    [Authored]
    private TeamMatchResultWidget _enemyTeamInfo = null!;

    [Authored]
    private Text _matchResult = null!;

    [Authored]
    private Text _description = null!;

    /// <summary>One look for each <see cref="MatchResult"/>.</summary>
    [Authored]
    private ColorStyleComponent _glowStyle = null!;

    [Authored]
    private RectTransform _allyPointsRect = null!;

    [Authored]
    private RectTransform _enemyPointsRect = null!;

    [Authored]
    private CanvasGroup _topBlockCanvas = null!;

    [Authored]
    private CombatStatisticsWidget _statistic = null!;

    [Authored]
    private SceneObject _rewards = null!;

    /// <summary>Darkens the lower edge under level, league and rewards.</summary>
    [Authored]
    private SceneObject _rewardsShade = null!;

    /// <summary>Both pages.</summary>
    [Authored]
    private RectTransform _rewardsRect = null!;

    [Authored]
    private CanvasGroup _rewardsGroup = null!;

    [Authored]
    private RectTransform _windowRect = null!;

    public Button AllyScoreButton = null!;
    public Button EnemyScoreButton = null!;
    public SceneObject AllyTooltip = null!;
    public SceneObject EnemyTooltip = null!;
    public Text AllyTooltipText = null!;
    public Text EnemyTooltipText = null!;
    public SceneObject BgFxWin = null!;
    public SceneObject BgFxLose = null!;
    public SceneObject BgFxDraw = null!;
    public Button SwitchToStatistic = null!;
    public Button SwitchToRewards = null!;
    public Button Continue = null!;
    public PostсombatButtonsAnimation PostсombatButtonsAnimation = null!;
    public PostCombatRewardWidget PostCombatRewardWidget = null!;
    public PostCombatExpWidget ExpWidget = null!;
    public LeaguePostCombatWidget LeagueWidget = null!;
    public LeaguePostCombatTooltipWidget LeagueTooltip = null!;
    public AchievementDb AchievementDb = null!;
    public RewardCardWidget RewardCardPrefab = null!;
    public RectTransform RewardCardSpawnRoot = null!;
    public TharnPostCombatSlot TharnSlotPrefab = null!;
    public RectTransform TeamPanelElements = null!;
    public TutorialFlagWidget ToStatistic = null!;
    public TutorialFlagWidget ToMainMenu = null!;

    public CombatStatisticsWidget Statistic => _statistic;

    /// <summary>There are rewards: their page comes first, and the tables tell the ratings.</summary>
    public void Init()
    {
        if (PostCombatRewardWidget.SceneObject.Active) return;
        PostCombatRewardWidget.SceneObject.Active = SwitchToStatistic.SceneObject.Active = _rewardsShade.Active = true;
        _statistic.InitPostCombat();
        ShowPage(rewards: true);
        if (ToMainMenu.SceneObject.Active) ShowTutorial();
    }

    public void SetTeamScore(
        uint allyTeam, uint team, uint winTeam, MatchMode mode, int score, int playerConnected, int playerEliminated) =>
        (team == allyTeam ? _allyTeamInfo : _enemyTeamInfo).SetData(mode, score, team == winTeam, playerConnected, playerEliminated);

    public void SetScore(uint allyTeam, uint winTeam, MatchEndReason matchEndReason)
    {
        var result = MatchResultExtensions.Of(allyTeam, winTeam);
        BgFxWin.Active = result == MatchResult.Victory;
        BgFxLose.Active = result == MatchResult.Defeat;
        BgFxDraw.Active = result == MatchResult.Draw;
        _matchResult.Localize(result.HeaderKey());
        _description.Localize(result.DescriptionKey(matchEndReason));
        _glowStyle.ApplyStyle((int)result);
        if (result.SideKeys(matchEndReason) is not { } keys) return;
        AllyTooltipText.Localize(keys.Ally);
        EnemyTooltipText.Localize(keys.Enemy);
    }

    /// <summary>Turns the page.</summary>
    public void Switch()
    {
        ShowPage(rewards: !_rewards.Active);
        if (_rewards.Active) PostсombatButtonsAnimation.PlayToRewards();
        else PostсombatButtonsAnimation.PlayToStatistic();
    }

    public void ShowTutorial() => (ToStatistic.SceneObject.Active, ToMainMenu.SceneObject.Active) = (_rewards.Active, !_rewards.Active);

    public void HideTutorial() => ToStatistic.SceneObject.Active = ToMainMenu.SceneObject.Active = false;

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKeys);

    /// <summary>The words come from the middle, where the banner had them.</summary>
    protected override void OnEnabled()
    {
        WindowActionsStack.AddAction(GoBack);
        var header = _matchResult.Rect!;
        _rewardsRect.AnchoredPosition = _rewardsRect.AnchoredPosition with { X = -500 };
        _rewardsRect.LocalScale = new Vector3(1.05f, 0.95f, 1);
        header.AnchoredPosition = new Vector2(0, -320);
        _allyPointsRect.AnchoredPosition = new Vector2(350, -320);
        _enemyPointsRect.AnchoredPosition = new Vector2(-350, -320);
        _rewardsGroup.Alpha = _topBlockCanvas.Alpha = 0;
        _sequence.Restart().Unscaled()
            .X(_rewardsRect, 0, 0.2f).With.Scale(_rewardsRect, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_rewardsGroup, 1, 0.2f)
            .With.ShakePosition(_windowRect, 0.35f, new Vector3(10, 10, 0), 20)
            .With.Y(header, -35, 0.3f)
            .With.Position(_allyPointsRect, Vector2.Zero, 0.3f).With.Position(_enemyPointsRect, Vector2.Zero, 0.3f)
            .With.Alpha(_topBlockCanvas, 1, 0.2f);
    }

    protected override void OnDisabled()
    {
        WindowActionsStack.Remove(GoBack);
        _sequence.Kill(true);
    }

    /// <summary>The back key, once no note is open. It may come too early.</summary>
    private void GoBack()
    {
        WindowActionsStack.AddAction(GoBack);
        Continue.Press();
    }

    private void ShowPage(bool rewards) => (_rewards.Active, _statistic.SceneObject.Active) = (rewards, !rewards);

    private void ReadKeys()
    {
        var input = Runtime.Input;
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.Enter)) Continue.Press();
        else if (input.WasPressed(Key.Tab)) (_rewards.Active ? SwitchToStatistic : SwitchToRewards).Press();
    }
}
