/*
 * Drives the end-of-match widget. Scores go straight to the widget's head, table rows go through
 * the StatisticRows, and button clicks are stored in UIMessage values which the battle state
 * polls. OnWidgetInstantiate builds _rows and connects the buttons, so it has to run before
 * Update, Refresh or CreateStatsElement, which use _rows without a null check.
 */
using Client.Screens;
using Client.Texts;
using Client.View;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Battle.Overlays;

/// <summary>The results after a match. Without a backend it shows what the match itself knows: scores and both tables.</summary>
public sealed class PostCombatStatisticWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<PostCombatStatisticWidget>(
        prefabsProvider, uiRootProvider, PrefabNames.PostCombatStatistic, true, null, PrefabNames.MatchPlayerStatistic),
        IPostCombatStatisticWindow
{
    private StatisticRows _rows = null!;
    /// <summary>
    /// Starts at -1 so that a delay of 0 seconds still counts as new and gets written.
    /// </summary>
    private int _shownSecond = -1;

    public UIMessage Continue { get; } = new();

    public UIMessage Switch { get; } = new();

    public UIMessage ShowAd { get; } = new();

    public UIMessage GetPremium { get; } = new();

    public void UpdateTeamData(uint allyTeam, uint team, uint winTeam, MatchMode mode, int score, int playerConnected,
        int playerEliminated) =>
        Guard(() => Widget.SetTeamScore(allyTeam, team, winTeam, mode, score, playerConnected, playerEliminated));

    public void Update(int allyScore, int enemyScore, uint allyTeam, uint winTeam, MatchEndReason matchEndReason)
    {
        Guard(() => Widget.SetScore(allyTeam, winTeam, matchEndReason));
        // Sorting stays outside Guard, so the rows are put in order even when SetScore has thrown
        // and been logged.
        _rows.SortChanged();
    }

    public void SetRewards(PostCombatRewards rewards) => Widget.SetRewards(rewards);

    public void ShowTutorialFlag() => Widget.ShowTutorial();

    public void HideAllTutorialFlags() => Widget.HideTutorial();

    public void SwitchWindows() => Widget.Switch();

    public void UpdateRewardLimitTimer(TimeSpan delay)
    {
        var second = (int)delay.TotalSeconds;
        // Called again within the same second, this does nothing. Without a timer in the widget
        // _shownSecond also stays as it was.
        if (second == _shownSecond || Widget.LimitTimer is not { } timer) return;
        _shownSecond = second;
        // TotalHours rather than Hours keeps whole days in the number: 26 hours and 5 minutes give
        // 26 and 5, not 2 and 5.
        timer.Localize("timer.hour.minute", (int)delay.TotalHours, delay.Minutes);
    }

    public void Refresh(IPlayerStatisticElement row, int tharnType, int rank, bool isEliminated) =>
        _rows.Refresh(row, tharnType, rank, isEliminated);

    public IPlayerStatisticElement CreateStatsElement(
        bool ally, bool self, string name, string clientId, string leagueId, int level, int maxLevel, int? specificOrder) =>
        _rows.Create(ally, self, name, clientId, leagueId, level, maxLevel, specificOrder);

    protected override void OnWidgetInstantiate()
    {
        Widget.Continue.Clicked.AddListener(Continue.Set);
        // Both switch buttons set the same message, so the reader of Switch needn't know which
        // side is open. These buttons may be missing from the widget, while Continue must exist.
        Widget.SwitchToStatistic?.Clicked.AddListener(Switch.Set);
        Widget.SwitchToRewards?.Clicked.AddListener(Switch.Set);
        Widget.WatchAd?.Clicked.AddListener(ShowAd.Set);
        Widget.GetPremium?.Clicked.AddListener(GetPremium.Set);
        // Only a backend knows how a match changes a player's rating.
        Widget.Statistic.SetActiveRating(false);
        var row = this.GetTemplate<PlayerStatisticElement>(GetResourceById(PrefabNames.MatchPlayerStatistic));
        _rows = new StatisticRows(Widget.Statistic, row, tharnDb, false);
        // Starts from empty rewards and no tutorial marks, until SetRewards and ShowTutorialFlag
        // bring something to show.
        Widget.SetRewards(new PostCombatRewards());
        Widget.HideTutorial();
    }

    /// <summary>A mistake in the head must not keep the tables away.</summary>
    private static void Guard(Action fill)
    {
        try
        {
            fill();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
