/*
 * Shows the results as two pages, the rewards and the statistics, below a header with both teams.
 * The setters fill in the scores, the result with its reasons, and the rewards; they can be called
 * independently of one another. Which page is open is not stored separately: the active states of
 * _rewards and _statistic say so, and Switch and ShowTutorial work from them. Enabling the object
 * plays a short opening, and a key step lets the keyboard press Continue.
 */
using System.Numerics;
using Client.Battle.Hud;
using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View.Styles;
using Client.View;
using Engine;
using Tharn.Common;

namespace Client.Battle.Overlays;

/// <summary>The root of the results: how it ended, who did what, and what the player got for it.</summary>
public sealed class PostCombatStatisticWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private TeamMatchResultWidget _allyTeamInfo = null!;

    [Authored]
    private TeamMatchResultWidget _enemyTeamInfo = null!;

    [Authored]
    private Text _matchResult = null!;

    /// <summary>Victory, defeat, draw.</summary>
    [Authored]
    private ColorStyleComponent? _glowStyle = null;

    [Authored]
    private CanvasGroup _topBlockCanvas = null!;

    [Authored]
    private CombatStatisticsWidget _statistic = null!;

    /// <summary>Away where nothing was earned.</summary>
    [Authored]
    private SceneObject _rewards = null!;

    [Authored]
    private RectTransform _rewardsRect = null!;

    [Authored]
    private CanvasGroup _rewardsGroup = null!;

    [Authored]
    private RectTransform _windowRect = null!;

    public Text AllyTooltipText = null!;
    public Text? EnemyTooltipText;
    public SceneObject? BgFxWin;
    public SceneObject? BgFxLose;
    public SceneObject? BgFxDraw;

    /// <summary>Only where there are two pages.</summary>
    public Button? SwitchToStatistic;
    public Button? SwitchToRewards;
    public Button Continue = null!;
    public PostСombatButtonsAnimation? PostСombatButtonsAnimation;
    public Text SoftReward = null!;
    public Text HardReward = null!;
    public Text KeysReward = null!;
    public Button? WatchAd;
    public Button? GetPremium;
    public Text? LimitTimer;
    public TutorialFlagWidget? ToStatistic;
    public TutorialFlagWidget? ToMainMenu;

    public CombatStatisticsWidget Statistic => _statistic;

    /// <summary>
    /// Any team that is not the player's goes to the enemy side. With a winTeam of 0 neither real
    /// team is marked as the winner.
    /// </summary>
    public void SetTeamScore(
        uint allyTeam, uint team, uint winTeam, MatchMode mode, int score, int playerConnected, int playerEliminated) =>
        (team == allyTeam ? _allyTeamInfo : _enemyTeamInfo).SetData(mode, score, team == winTeam, playerConnected, playerEliminated);

    public void SetScore(uint allyTeam, uint winTeam, MatchEndReason matchEndReason)
    {
        // The same rule as in MatchResultWidget.Play, draw first; the two must agree, or the
        // announcement and the results would differ.
        var result = winTeam == 0 ? MatchResult.Draw : winTeam == allyTeam ? MatchResult.Victory : MatchResult.Defeat;
        Show(BgFxWin, result == MatchResult.Victory);
        Show(BgFxLose, result == MatchResult.Defeat);
        Show(BgFxDraw, result == MatchResult.Draw);
        _matchResult.Localize(result switch
        {
            MatchResult.Victory => "postcombat.win.header",
            MatchResult.Defeat => "postcombat.lose.header",
            _ => "postcombat.draw.header",
        });
        // Uses the number of the result as the style, so the authored styles have to follow the
        // order of MatchResult.
        _glowStyle?.ApplyStyle((int)result);
        if (result == MatchResult.Draw)
        {
            AllyTooltipText.Localize("postcombat.draw.pointscount");
            EnemyTooltipText.Localize("postcombat.draw.pointscount");
            return;
        }

        // The two sides get opposite words. A defeat by score gives
        // "postcombat.allies.lose.pointslimit" and "postcombat.enemy.win.pointslimit", so every
        // combination built here needs its text.
        var (own, other) = result == MatchResult.Victory ? ("win", "lose") : ("lose", "win");
        var (allyReason, enemyReason) = matchEndReason switch
        {
            MatchEndReason.Timeout => ("pointscount", "pointscount"),
            MatchEndReason.Score => ("pointslimit", "pointslimit"),
            MatchEndReason.Elimination or MatchEndReason.SpawnTimeout => ("lives", "lives"),
            _ => ("", ""),
        };
        // A reason not listed has no key, and both tooltips keep the text they had.
        if (allyReason.Length == 0) return;
        AllyTooltipText.Localize($"postcombat.allies.{own}.{allyReason}");
        EnemyTooltipText.Localize($"postcombat.enemy.{other}.{enemyReason}");
    }

    public void SetRewards(PostCombatRewards rewards)
    {
        Show(SoftReward, rewards.TotalSoft);
        Show(HardReward, rewards.TotalHard);
        Show(KeysReward, rewards.TotalKeys);
        // Decides by the amounts alone, whichever page is open. Call this before the page is
        // turned, or the rewards could appear beside the statistics.
        _rewards.Active = rewards.TotalSoft + rewards.TotalHard + rewards.TotalKeys > 0;
        if (WatchAd is { } ad)
            ad.SceneObject.Active = rewards.AdState == PostCombatRewardsState.Available && rewards.AdSoft + rewards.AdHard > 0;
        if (GetPremium is { } premium)
            premium.SceneObject.Active = rewards.PremiumState == PostCombatRewardsState.Available && rewards.PremiumSoft > 0;
    }

    /// <summary>Turns the page.</summary>
    public void Switch()
    {
        // Both pages are flipped, not set, so exactly one of them must be active beforehand; two
        // active pages would both vanish.
        _rewards.Active = !_rewards.Active;
        _statistic.SceneObject.Active = !_statistic.SceneObject.Active;
        // The direction comes from the state of the SwitchToRewards button after the flip. Where
        // that button does not exist, the movement is the one to the rewards.
        if (SwitchToRewards is { SceneObject.Active: true }) PostСombatButtonsAnimation?.PlayToStatistic();
        else PostСombatButtonsAnimation?.PlayToRewards();
    }

    public void ShowTutorial()
    {
        // Each flag belongs to one page and follows its active state, so call this after Switch.
        // Widgets without flags are passed over.
        Show(ToStatistic?.SceneObject, _rewards.Active);
        Show(ToMainMenu?.SceneObject, _statistic.SceneObject.Active);
    }

    public void HideTutorial()
    {
        Show(ToStatistic?.SceneObject, false);
        Show(ToMainMenu?.SceneObject, false);
    }

    protected override void OnEnabled()
    {
        // Start values for the opening: the top block stands 24 to the left, the rewards are
        // slightly wide and flat, and both are invisible. Set on each enabling, they make the
        // opening look the same every time.
        var rest = _topBlockCanvas.Rect!;
        rest.AnchoredPosition = rest.AnchoredPosition with { X = -24 };
        _rewardsRect.LocalScale = new Vector3(1.05f, 0.95f, 1);
        _rewardsGroup.Alpha = _topBlockCanvas.Alpha = 0;
        // All steps start together, and the longest, the shaking of the window, sets the length of
        // 0.35 seconds.
        _sequence.Restart().Unscaled()
            .Scale(_rewardsRect, 1, 0.2f).Ease(EaseKind.OutBack)
            .With.Alpha(_rewardsGroup, 1, 0.2f)
            .With.ShakePosition(_windowRect, 0.35f, new Vector3(10, 10, 0), 20)
            .With.X(rest, 0, 0.3f).Ease(EaseKind.OutQuad)
            .With.Alpha(_topBlockCanvas, 1, 0.2f);
    }

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKeys);

    private void ReadKeys()
    {
        // Goes through the button's own Click, so the keys lead to the same handlers as a press.
        if (Runtime.Input.WasPressed(Key.Space) || Runtime.Input.WasPressed(Key.Enter)) Continue.Click();
    }

    protected override void OnDisabled() => _sequence.Kill(true);

    private static void Show(SceneObject? target, bool show)
    {
        if (target is not null) target.Active = show;
    }

    private static void Show(Text reward, int amount)
    {
        // The number is written even at 0, but then its tile is hidden. The text must therefore
        // sit directly inside the tile: its parent is what gets switched.
        reward.Value = NumericFormatExtension.Format(amount);
        // The tile around the number.
        reward.Transform.Parent!.SceneObject.Active = amount > 0;
    }
}
