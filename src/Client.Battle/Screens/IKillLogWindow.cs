using Client.View;

namespace Client.Battle;

/// <summary>Short lines about kills and captures.</summary>
public interface IKillLogWindow : IExtendedWindow
{
    /// <summary>Older events, in seconds, are not worth a line.</summary>
    float MessageLifeTime { get; }

    void AddMessage(KillLogMessage killMessage);

    void AddMessage(CaptureLogMessage captureMessage);
}

/// <param name="AbilityDbId">What made the kill; negative for a weapon.</param>
/// <param name="IsKilledByPlayer">False where no creature killed the victim.</param>
public readonly record struct KillLogMessage(
    string KillerName, string VictimName, TeamType KillerTeam, TeamType VictimTeam, int AbilityDbId, int KillerTharnDbId,
    bool IsKilledByPlayer);

/// <param name="TowerTag">The point's letter.</param>
public readonly record struct CaptureLogMessage(string TowerTag, TeamType Team);
