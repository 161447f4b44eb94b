using Engine;

namespace Tharn.Sim;

/// <summary>
/// What developers want of every match that they start. Authored with the launch settings; released builds don't hear of it.
/// </summary>
public sealed class DebugRuntimeValues
{
    /// <summary>Ends the preparation of a match in its first tick.</summary>
    public bool SkipMatchStartTimer;

    /// <summary>Gives everybody who joins enough tokens for any creature.</summary>
    public bool AddTokensAtStart;

    /// <summary>The developers' lobby goes into a match of this machine by itself.</summary>
    public bool DebugLobbyLocalGameAutoPress;

    [Authored]
    private string _preferredMapForMm = "";

    /// <inheritdoc cref="SkipMatchStartTimer"/>
    public static bool SkipMatchStartTime { get; private set; }

    /// <inheritdoc cref="AddTokensAtStart"/>
    public static bool AddTokensAtGameStart { get; private set; }

    /// <summary>Asked for with every search; empty for any map.</summary>
    public string PreferredMapForMM => Device.IsDebugBuild ? _preferredMapForMm : "";

    /// <summary>Tells the simulation, which knows no settings. Call it once, at the start of the process.</summary>
    public void ApplyStaticValues()
    {
        if (Device.IsDebugBuild) (SkipMatchStartTime, AddTokensAtGameStart) = (SkipMatchStartTimer, AddTokensAtStart);
    }
}
