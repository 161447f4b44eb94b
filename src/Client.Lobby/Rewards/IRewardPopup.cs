using Client.Screens;
using Client.View;

namespace Client.Lobby;

/// <summary>Presents what the player just got.</summary>
public interface IRewardPopup : IExtendedWindow
{
    /// <summary>How often it was shown.</summary>
    int ShowCount { get; }

    UIMessage Close { get; }

    /// <summary>The joker's item and the place that its video is counted for.</summary>
    UIMessage<int, string> JokerClick { get; }

    bool IsJokerAvailable { get; }

    /// <summary>The closing animation has ended.</summary>
    bool NeedHideWindow { get; set; }

    bool IsCloseWithAnimation { get; }

    void StartCloseAnimation();

    void SetTharnReward(int tharnId, string subheader);

    void SetItemRewards(
        IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup, string header, string subHeader, bool needOpen,
        params object[] subHeadersParameters);

    void OpenJoker(int jokerId, BaseRewardContent content);

    void SetCloseButton(bool fullClose);

    void FirstJokerClick();

    void DisposeAllJokers();
}
