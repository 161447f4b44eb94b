using Client.View;
using Nexarch.Domain.Model.Game;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>The results after a match. Without a backend it shows what the match itself knows: scores and both tables.</summary>
public sealed class PostCombatStatisticWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, ITharnDb tharnDb)
    : BaseWindow<PostCombatStatisticWidget>(prefabsProvider, uiRootProvider, "postcombatstatistic.prefab", true),
        IPostCombatStatisticWindow
{
    private StatisticRows _rows = null!;

    public UIMessage Continue { get; } = new();

    public UIMessage Switch { get; } = new();

    public UIMessage ShowAd { get; } = new();

    public UIMessage GetPremium { get; } = new();

    public void UpdateTeamData(
        uint allyTeam, uint team, uint winTeam, MatchMode mode, int score, int playerConnected, int playerEliminated) =>
        Guard(() => Widget.SetTeamScore(allyTeam, team, winTeam, mode, score, playerConnected, playerEliminated));

    public void Update(uint allyTeam, uint winTeam, MatchEndReason matchEndReason)
    {
        Guard(() => Widget.SetScore(allyTeam, winTeam, matchEndReason));
        _rows.SortChanged();
    }

    public void SetRewards(PostCombatRewards rewards)
    {
        Widget.Init();
        Widget.PostCombatRewardWidget.SetRewards(rewards);
    }

    public void SetDropTeam(TharnPlayerSnapshot player)
    {
        var panel = Widget.TeamPanelElements;
        panel.DestroyChildren();
        foreach (var tharn in player.DropTeam.FindAllInstalledTharn()) Widget.TharnSlotPrefab.CopyTo(panel).Show(tharn, player, tharnDb);
        var open = player.DropTeam.FindAllOpenSlots().Count();
        for (var place = panel.Children.Length; place < DropTeam.MaxSlotsCount; place++)
            Widget.TharnSlotPrefab.CopyTo(panel).ShowEmpty(isOpen: place < open);
    }

    public void SetPlayerExpUpdates(TharnPlayerSnapshot player, int expChange)
    {
        if (player.Profile.Progression.TryGetValue(out var progression))
            Widget.ExpWidget.SetData(player.Profile.Name, progression, expChange);
    }

    public void SetLeagueData(LeagueTransition leagueTransition, TharnPlayerSnapshot player, TharnCatalog catalog, int ratingChange)
    {
        var progress = LeagueProgress.Of(leagueTransition, catalog.Leagues, player.Profile.League.Rating.Value, ratingChange);
        var settings = progress is null ? null : tharnDb.GetLeagueSettings(progress.League.Id.Value);
        Widget.LeagueWidget.SceneObject.Active = settings is not null;
        if (progress is null || settings is null) return;
        Widget.LeagueWidget.SetData(settings.BigIcon, settings.LeagueName, progress.RatingChange, progress.From, progress.To);
        Widget.LeagueTooltip.SetData(settings.LeagueName, progress);
    }

    public void SetAchievements(IReadOnlyCollection<GameResult.Player> participants, IReadOnlyCollection<Achievement> ownAchievements)
    {
        var db = Widget.AchievementDb;
        Widget.RewardCardSpawnRoot.DestroyChildren();
        foreach (var achievement in ownAchievements)
            RewardCardFiller.Fill(Widget.RewardCardPrefab.CopyTo(Widget.RewardCardSpawnRoot), achievement, db[achievement.Type]);
        foreach (var row in _rows.All)
        {
            row.InitRating(true);
            if (participants.FirstOrDefault(participant => participant.Id.Value == row.ClientId) is not { } found) continue;
            var summary = new DirezIrorodedGameSummary(found.Scoreline.Data);
            (row.Order, row.HasChanges) = (summary.PlaceInTeam, true);
            row.SetAchievements(summary.Achievements, db);
        }

        _rows.SortChanged();
    }

    public void ShowTutorialFlag() => Widget.ShowTutorial();

    public void HideAllTutorialFlags() => Widget.HideTutorial();

    public void SwitchWindows() => Widget.Switch();

    public void UpdateRewardLimitTimer(TimeSpan delay) => Widget.PostCombatRewardWidget.UpdateRewardLimitTimer(delay);

    public void Refresh(IPlayerStatisticElement row, int tharnType, int rank, bool isEliminated) =>
        _rows.Refresh(row, tharnType, rank, isEliminated);

    public IPlayerStatisticElement CreateStatsElement(
        bool ally, bool self, string name, string clientId, string leagueId, int level, int maxLevel) =>
        _rows.Create(ally, self, name, clientId, leagueId, level, maxLevel);

    protected override void OnWidgetInstantiate()
    {
        var rewards = Widget.PostCombatRewardWidget;
        Widget.Continue.Clicked.AddListener(Continue.Set);
        Widget.SwitchToStatistic.Clicked.AddListener(Switch.Set);
        Widget.SwitchToRewards.Clicked.AddListener(Switch.Set);
        rewards.WatchAdButton.Clicked.AddListener(ShowAd.Set);
        rewards.GetPremiumButton.Clicked.AddListener(GetPremium.Set);
        rewards.BattleRewardButton.Opens(rewards.Tooltip);
        Widget.ExpWidget.ExpPopUpOpenButton.Opens(Widget.ExpWidget.ExpPopUp);
        Widget.LeagueWidget.Button.Opens(Widget.LeagueTooltip.SceneObject);
        Widget.AllyScoreButton.Opens(Widget.AllyTooltip);
        Widget.EnemyScoreButton.Opens(Widget.EnemyTooltip);
        _rows = new StatisticRows(Widget.Statistic, tharnDb);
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
