using Client.View;

namespace Client.Battle;

/// <summary>Counts down to an early end of the match.</summary>
public interface IMatchEndNotifyPopup : IExtendedWindow
{
    void SetData(int timeToEnd, bool isEnemyInactive, bool isOwnInactive = false);
}
