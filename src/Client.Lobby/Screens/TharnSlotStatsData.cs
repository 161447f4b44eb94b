namespace Client.Lobby;

/// <summary>One place in a player's team, as the profile lists it.</summary>
/// <param name="Tharn">Null for an empty place.</param>
public sealed record TharnSlotStatsData(int SlotId, TharnStatData? Tharn);

/// <summary>How far one of a player's creatures has come.</summary>
public sealed record TharnStatData(int TharnDbId, string Name, int Rank, int Power, int Level);
