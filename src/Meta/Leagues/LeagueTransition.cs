namespace Tharn.Meta.Leagues;

/// <summary>The ids of a player's league before and after a match; null where there was none.</summary>
public sealed record LeagueTransition(string? OldLeague, string? NewLeague);
