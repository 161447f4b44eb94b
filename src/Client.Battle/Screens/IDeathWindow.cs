using Client.View;

namespace Client.Battle;

/// <summary>Says who killed the player.</summary>
public interface IDeathWindow : IExtendedWindow
{
    /// <param name="time">Seconds that the message stays.</param>
    void Initialize(float time, string killerName, bool killedByPlayer, bool endGame);
}
