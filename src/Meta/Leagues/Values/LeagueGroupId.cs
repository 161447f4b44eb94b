namespace Tharn.Meta;

/// <summary>A league.</summary>
public sealed class LeagueGroupId(string value) : StringId<LeagueGroupId>(value);
