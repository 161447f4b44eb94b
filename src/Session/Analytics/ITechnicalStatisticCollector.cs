using Tharn.Net.Gameplay;

namespace Session.Analytics;

/// <summary>Gathers how well the current match runs on this machine and over the network, and reports it.</summary>
public interface ITechnicalStatisticCollector : ITechnicalStatistics
{
    /// <summary>The last report; null before the first of a match.</summary>
    BattleStatisticData? LatestStats { get; }

    /// <summary>Reports the whole match so far, without holding up the frame. Skipped while the last report is still being made.</summary>
    void SendStatisticsAsync(string gameId, string period);

    /// <summary>Reports the whole match so far, at once.</summary>
    void SendStatistics(string gameId, string period);

    /// <summary>How the game has run just now.</summary>
    TechnicalStatisticCollector.TechData GetLastPeriodStatistic(string gameId);

    /// <summary>A new match begins.</summary>
    void Clear();
}
