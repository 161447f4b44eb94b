namespace Tharn.Meta;

/// <summary>A player's leagues before and after a match.</summary>
public sealed record LeagueTransition(Option<LeagueGroupId> OldLeague, Option<LeagueGroupId> NewLeague, bool AchievedFirstTime)
{
    public static readonly LeagueTransition None = new(default, default, false);
}
