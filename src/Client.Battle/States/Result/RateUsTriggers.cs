using Session.Preferences;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Notes the matches after which a player is likely to speak well of the game.</summary>
public static class RateUsTriggers
{
    private const int LeastMatches = 5;
    private const float PoorFps = 20;

    /// <param name="fpsMedian">Null where nobody has measured it.</param>
    public static void Update(IPlayerAccountData account, DirezIrorodedGameSummary result, float? fpsMedian, DateTime utcNow)
    {
        var triggers = account.RateUsData;
        var mayBeAsked = triggers.ActivationTime < utcNow && account.MatchCount >= LeastMatches && fpsMedian > PoorFps;
        if (!mayBeAsked || result.Team != result.WinnerTeam) return;
        if (result.PlaceInTeam <= 1 && triggers.PlaceInTeam == RateUsTriggerState.Idle) triggers.PlaceInTeam = RateUsTriggerState.Activated;
        if (result.Achievements.Any(achievement => achievement.Kind == AchievementKind.Mvp) && triggers.Mvp == RateUsTriggerState.Idle)
            triggers.Mvp = RateUsTriggerState.Activated;
    }
}
