using Client.Tutorials;
using Client.View;

namespace Client.Lobby;

/// <summary>Sells one more slot of the team.</summary>
public interface ISlotPurchasePopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage<ContentSlotViewModel> Purchase { get; }

    UIMessage ToBank { get; }

    /// <param name="slot">One that has a price.</param>
    void Show(ContentSlotViewModel slot);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}
