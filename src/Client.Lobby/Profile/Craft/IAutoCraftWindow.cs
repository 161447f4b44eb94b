using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Shows one thing that can be made of shards, beside the shards that the player has.</summary>
[LiesAbove(PopupPriority.AutoCraft)]
public interface IAutoCraftWindow : IExtendedWindow, ICraftPanel
{
    UIMessage BuyButton { get; }

    UIMessage HelpWalletButton { get; }

    UIMessage HelpCardButton { get; }

    UIMessage ToMarketButton { get; }

    UIMessage Close { get; }

    /// <summary>The hint that points here.</summary>
    TutorialFlagType? ActiveTutorial { get; }

    /// <summary>Without one, creatures are shown by the photos that came with the content.</summary>
    IPhotoMaker? Photos { get; set; }

    /// <summary>Each frame: shows the creature's photo once it is taken.</summary>
    void UpdatePhotos();

    void ShowTutorialFlag(TutorialFlag flag);

    void HideTutorialFlags();

    void Show(ICommonTooltipPopup tooltipPopup);
}
