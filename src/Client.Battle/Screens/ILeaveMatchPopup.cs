using Client.View;

namespace Client.Battle;

public interface ILeaveMatchPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Leave { get; }

    /// <summary>The question has been in sight for long enough: an answer is no second half of a double click.</summary>
    bool IsRead { get; }

    void SetData(bool eliminated);
}
