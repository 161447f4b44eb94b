using Client.Screens;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Offers a video to turn a joker into a reward.</summary>
public interface IJokerPopup : IExtendedWindow
{
    UIMessage ShowAd { get; }

    UIMessage Close { get; }
}

/// <summary>Offers videos for rewards.</summary>
public interface ICinemaPopup : IExtendedWindow
{
    UIMessage ShowVideoAd { get; }

    UIMessage Close { get; }

    void SetView(bool showTimer, int adsAvailable, IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup);

    void UpdateTimer(TimeSpan timeRemain);
}

/// <summary>The frame around a playing video.</summary>
public interface IPromoVideoPopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <summary>Left, bottom, width and height in screen pixels.</summary>
    System.Numerics.Vector4 GetVideoRect();
}

/// <summary>Shows the chests that battles earn.</summary>
public interface IBattleChestPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetTimer(BattleChestState state, TimeSpan remainingTimer, int currentBattles);
}

public interface IGachaKeyContainerPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage KeyShop { get; }

    UIMessage KeyNotEnoughShop { get; }

    UIMessage TutorSlide { get; }

    UIMessage OpenContainerForPrice { get; }

    UIMessage OpenContainerForAd { get; }

    bool IsOpening { get; }

    void SetContainerRewards(IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup);

    void SetFreeContainer();

    /// <summary>Plays the opening and answers it.</summary>
    Sequence? OpenContainer();

    void UpdateScheduledContainerTimer(DateTime metaTime);

    void ShowTutorialFlag();

    void HideAllTutorialFlag();

    void Show(ICommonTooltipPopup tooltipPopup);
}
