namespace Tharn.Sim;

/// <summary>Switches of developer builds, copied from the launch settings at start-up.</summary>
public static class DebugRuntimeValues
{
    /// <summary>Ends the preparation of a match in its first tick.</summary>
    public static bool SkipMatchStartTime { get; set; }

    /// <summary>Gives everybody who joins enough tokens for any creature.</summary>
    public static bool AddTokensAtGameStart { get; set; }
}
