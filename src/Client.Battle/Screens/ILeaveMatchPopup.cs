using Client.View;

namespace Client.Battle;

public interface ILeaveMatchPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Leave { get; }

    void SetData(bool eliminated);
}
