namespace Session.Preferences;

/// <summary>A player's place in the leagues, as the lobby showed it last.</summary>
/// <param name="NormalizedRating">From 0 to 1 between the bounds of the league.</param>
/// <param name="LeagueId">Null before the first time.</param>
public readonly record struct LeagueData(int Rating, float NormalizedRating, string? LeagueId);
