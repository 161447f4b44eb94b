using Client.Tutorials;
using Client.View;

namespace Client.Lobby;

public enum StoreTab
{
    Bank = 0,
    StoreRandom = 1,
    Premium = 2,
    RealOffers = 3,
    AdOffers = 4,
}

/// <summary>A screen that can say something in passing. All texts are keys.</summary>
public interface IFloatingMessage
{
    void ShowSmallMessage(string key, params object[] parameters);

    void ShowMessage(string header, string description);
}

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
