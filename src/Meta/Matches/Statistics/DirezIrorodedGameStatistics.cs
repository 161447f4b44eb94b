using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>
/// What a game server counted in one match. It travels as JSON under its class's name, and rewards are made of it. The order of the
/// members is theirs in the JSON.
/// </summary>
public sealed class DirezIrorodedGameStatistics : IGameStatistics
{
    /// <summary>The map's id in the catalog.</summary>
    public string? Map { get; set; }

    public int GameDurationInSeconds { get; set; }

    public GameFinishReason GameFinishReason { get; set; }

    /// <summary>Empty after a draw.</summary>
    public string? WinnerTeam { get; set; }

    public int WinnerTeamScores { get; set; }

    public int LoseTeamScores { get; set; }

    /// <summary>Everybody, bots included.</summary>
    public List<PlayerStatistics>? Players { get; set; }

    public string? ServerRegion { get; set; }

    public SpawnType? SpawnType { get; set; }

    public bool TellsOf(PlayerId player) => Players?.Exists(known => known?.PlayerId == player.Value) ?? false;

    /// <summary>One participant.</summary>
    public sealed class PlayerStatistics
    {
        public string? PlayerId { get; set; }

        public string? Team { get; set; }

        public bool IsBot { get; set; }

        /// <summary>−1 where the player's profile doesn't count them.</summary>
        public int StartGameNumber { get; set; }

        public int TimeInGameInSeconds { get; set; }

        public double[]? MatchMakingVector { get; set; }

        public double DropTeamGearScore { get; set; }

        public int BotsCountWhenGameStarted { get; set; }

        public int BotsCountWhenGameFinished { get; set; }

        public int LongestKillStreak { get; set; }

        public GameLeaveReason LeaveReason { get; set; }

        public int EarnedTokensCount { get; set; }

        public int TimeSinceStartInSeconds { get; set; }

        public DropTeamTharn[]? DropTeam { get; set; }

        public int KillsCount { get; set; }

        public int DeathsCount { get; set; }

        public int DeathsFromEnvironmentCount { get; set; }

        public int AssistsCount { get; set; }

        public int TowerDestroyedCount { get; set; }

        public int DamageToTharn { get; set; }

        public int DamageToTowers { get; set; }

        public int CapturedTowersCount { get; set; }

        public int SpawnedTharnCount { get; set; }

        public int SpentTokensCount { get; set; }

        /// <summary>Seconds in which a bot played for the player: the whole match for one who never came. Its deeds are not his.</summary>
        public int BotTime { get; set; }

        public int LeagueRating { get; set; }
    }

    /// <summary>One creature of a participant's team.</summary>
    public sealed class DropTeamTharn
    {
        /// <summary>The item in the participant's inventory.</summary>
        public int Id { get; set; }

        public bool Spawned { get; set; }

        public int TharnDbId { get; set; }

        public TharnKill[]? TharnKills { get; set; }

        public int CapturedTowerCount { get; set; }

        public int TowerDamageCounter { get; set; }

        public int DamageCounter { get; set; }
    }

    /// <summary>How many creatures of one kind were killed.</summary>
    public sealed class TharnKill
    {
        public int KilledTharnDbId { get; set; }

        public int Count { get; set; }
    }

    /// <summary>What analytics may tell of a whole match; no part of the record.</summary>
    public sealed class GlobalStatistics
    {
        public int BotsCountWhenPeriodFinished { get; set; }

        public int BotsCountInTeamAWhenPeriodFinished { get; set; }

        public int BotsCountInTeamBWhenPeriodFinished => BotsCountWhenPeriodFinished - BotsCountInTeamAWhenPeriodFinished;

        public string? TharnsInTeam1 { get; set; }

        public string? TharnsInTeam2 { get; set; }

        public string? BeaconControlledByTeam1 { get; set; }

        public string? BeaconControlledByTeam2 { get; set; }

        public int ScoresOfTeam1 { get; set; }

        public int ScoresOfTeam2 { get; set; }
    }
}
