using Nexarch.Sandbox;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Meta;

/// <summary>
/// Gives a player what a finished match brought: money, experience, chests, rating, and progress with quests. What it returns is stored
/// with the match and fills the result screens. Bots get a result too, though nobody keeps what they earn.
/// </summary>
internal sealed partial class FinishedMatchHandler : TharnCommandHandlerWithAnalytics, IFinishedGameHandler<DirezIrorodedGameStatistics>
{
    private GameId _gameId = null!;
    private string _gameType = "";
    private PlayerStatistics _me = null!;
    private PlayerGameResult _result = null!;

    /// <summary>The part of the match that the player fought himself.</summary>
    private double _share;

    /// <summary>What can't be parted, such as a victory or a medal, belongs to whoever fought more than half of the match.</summary>
    private bool HasFoughtMost => _share > 0.5;

    protected override TharnAnalyticsTransaction AnalyticsTransaction => new(_gameId.Value, "battle_end", _gameType);

    public PlayerGameResultScoreline Handle(ICommandContext context, FinishedGame<DirezIrorodedGameStatistics> game)
    {
        var statistics = game.Statistics;
        _gameId = game.Id;
        _gameType = (statistics.SpawnType ?? SpawnType.Unknown).ToAnalyticsString();
        _me = statistics.Players!.First(player => player.PlayerId == context.PlayerId.Value);
        _result = DirezIrorodedGameUtils.GetPlayerGameResult(statistics.WinnerTeam, _me);
        _share = GetOwnShare(statistics);

        // The order matters: a chest is earned in the league that the match was played in.
        var config = DirezIrorodedGameRewardsConfig.From(Catalog.Raw, GetRewards());
        var medals = MatchAchievements.FindAll(context.PlayerId, config, game);
        var achievements = PayOwnShare(MatchAchievements.ChooseHeaviest(medals, config));
        var money = GrantMoney(achievements);
        var exp = GrantExp(config, money);
        RecordBattle(achievements, medals);
        if (HasFoughtMost) RegisterBattleForChest();
        var leagueTransition = ChangeRating(achievements);
        RemindWhenInactive();
        return new PlayerGameResultScoreline(new DirezIrorodedGameSummary
        {
            Team = _me.Team!,
            WinnerTeam = statistics.WinnerTeam,
            WinnerTeamScores = statistics.WinnerTeamScores,
            LoseTeamScores = statistics.LoseTeamScores,
            KillsCount = _me.KillsCount,
            DeathsCount = _me.DeathsCount,
            AssistsCount = _me.AssistsCount,
            LongestKillStreak = _me.LongestKillStreak,
            PlaceInTeam = DirezIrorodedGameUtils.GetPlaceInTeamIndex(context.PlayerId, statistics, _me) + 1,
            Achievements = achievements,
            TharnExp = exp,
            LeagueTransition = leagueTransition,
        }.ToBundle());
    }

    /// <summary>Nothing for who left on purpose: he was told so before. Who lost the line keeps the time until then.</summary>
    private double GetOwnShare(DirezIrorodedGameStatistics match) => _me switch
    {
        { LeaveReason: GameLeaveReason.Leave } => 0,
        { BotTime: > 0 } => Math.Clamp(1 - _me.BotTime / (double)match.GameDurationInSeconds, 0, 1),
        _ => 1,
    };

    private IGameRewardsConfig GetRewards() => Catalog.Leagues.Groups.Groups.Count > 0
        ? Catalog.Leagues.GetGameRewards(Profile.League.Rating)
        : Catalog.Leagues.DefaultGameRewards;

    private void RecordBattle(IReadOnlyList<Achievement> achievements, IReadOnlyList<Achievement> medals)
    {
        var record = Profile.BattleStatistics;
        if (_share > 0) QuestCounters.AddDeeds(_me);
        if (HasFoughtMost)
        {
            QuestCounters.AddMatch(_result, medals);
            if (_result == PlayerGameResult.Win) record.IncWinGamesCount();

            // Almost everybody wins the first matches, against calm bots: they say nothing of how strong somebody is.
            if (record.GamesCount >= Catalog.Raw.Settings.GetInt(MatchingConfig.BotOnlyMatchesPath, 0))
                Profile.WinHistory.AddEntry(_result == PlayerGameResult.Win);
        }

        Profile.HistoricalDropTeamGearScores = Option.Some(DropTeamVector.Create(Catalog, DropTeam).SlotGearScore);
        record.IncGamesCount();
        record.UpdateDamage(_me.DamageToTharn);
        record.UpdateKills(_me.KillsCount);
        record.UpdateAssists(_me.AssistsCount);
        record.UpdateDeaths(_me.DeathsCount);
        foreach (var medal in achievements.Where(achievement => achievement.Kind != AchievementKind.None))
        {
            record.IncAchievementCount(medal.Name);
            if (medal.Kind == AchievementKind.Mvp) record.IncMvpCount();
        }
    }

    /// <summary>Each match puts the reminder off.</summary>
    private void RemindWhenInactive()
    {
        var settings = Catalog.PushNotificationSettings;
        if (settings.PlayerInactivityNotifyDescription.IsExists
            && settings.PlayerInactivityPeriod > TimeSpan.Zero
            && settings.IsEnabled(Player.Experiments))
        {
            Player.Schedule.ScheduleBackgroundTask(
                PushNotificationSettings.NotifyAboutPlayerInactivityTaskId, ReadonlyBundle.Empty, settings.PlayerInactivityPeriod);
        }
    }
}
