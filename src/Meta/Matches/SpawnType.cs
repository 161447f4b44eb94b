namespace Tharn.Meta;

/// <summary>What a spawn costs in a match.</summary>
public enum SpawnType
{
    Unknown = 0,
    Tokens = 1,
    Lives = 2,
}

/// <summary>The names of spawn types in analytics.</summary>
public static class SpawnTypeExtensions
{
    public static string ToAnalyticsString(this SpawnType spawnType) => spawnType switch
    {
        SpawnType.Unknown => "unknown",
        SpawnType.Tokens => "tower_conquest",
        SpawnType.Lives => "elimination",
        _ => ((int)spawnType).ToString(),
    };
}
