namespace Tharn.Net;

/// <summary>A player's wish to enter the fight.</summary>
/// <param name="TharnItemId">The rule-book id of the drop-team member to play.</param>
/// <param name="SpawnPointId">The entity of a capture tower, or 0 for the team's spawn area.</param>
public readonly record struct SpawnRequest(uint TharnItemId, uint SpawnPointId);
