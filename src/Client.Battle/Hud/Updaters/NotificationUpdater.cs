using Client.Texts;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Announces the player's kills and assists.</summary>
public sealed class NotificationUpdater(IHudWindow hudWindow)
{
    private const int NamedStreaks = 5;

    private static readonly string[] StreakKeys =
    [
        LocalizationKeys.OneKill, LocalizationKeys.DoubleKill, LocalizationKeys.TripleKill, LocalizationKeys.QuadraKill,
        LocalizationKeys.Godlike,
    ];

    private uint _lastKillStreakCount;
    private uint _lastAssistCount;

    /// <summary>Whoever comes into the fight, again or for the first time, isn't told of old deeds as if they were new.</summary>
    public void Return(GameState state, uint clientId)
    {
        if (state.WorldState.AvatarStatistic[clientId] is not { } statistic) return;
        (_lastKillStreakCount, _lastAssistCount) = (statistic.CurrentKillStreak, statistic.Assist);
    }

    public void PostUpdate(GameState state, uint clientId)
    {
        if (state.WorldState.AvatarStatistic[clientId] is not { } statistic) return;
        if (statistic.Assist != _lastAssistCount)
        {
            hudWindow.UpdateNotification("common.assist", 0);
            _lastAssistCount = statistic.Assist;
        }

        var streak = statistic.CurrentKillStreak;
        if (streak == _lastKillStreakCount) return;
        _lastKillStreakCount = streak;
        if (streak == 0) return;
        hudWindow.UpdateNotification(GetStreakMessageKey(streak), GetKillCount(streak));
        hudWindow.DrawKillOnCrosshair();
        var points = SingletonUtils.GetScore(state).TeamScorePerKill;
        if (points > 0) hudWindow.DrawScoreAddition(AdditionalPointType.KillPoints, (int)points);
    }

    public static string GetStreakMessageKey(uint killCount) => StreakKeys[Math.Clamp((int)killCount, 1, NamedStreaks) - 1];

    /// <summary>Counts on from the last streak that has a name of its own; 0 before.</summary>
    public static int GetKillCount(uint killCount) => killCount > NamedStreaks ? (int)killCount - NamedStreaks + 1 : 0;
}
