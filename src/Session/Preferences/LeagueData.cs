namespace Session.Preferences;

/// <summary>A player's place in the leagues, as the lobby showed it last.</summary>
/// <param name="NormalizedRating">From 0 to 1 between the bounds of the league.</param>
/// <param name="LeagueId">Null before the first time.</param>
public readonly record struct LeagueData(int Rating, float NormalizedRating, string? LeagueId);

/// <summary>When the player last rose into another league, and out of which.</summary>
public readonly record struct ChangingLeagueData(int LeagueChangeMatchCount, string? PreviousLeagueId);

/// <summary>The experience that the up bar has shown.</summary>
/// <param name="NormalizedExp">From 0 to 1 within the level.</param>
public readonly record struct PlayerExpData(int Exp, float NormalizedExp, int Level);
