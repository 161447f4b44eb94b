using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

public interface IQuestsWindow : IExtendedWindow
{
    /// <summary>Quest and quest group.</summary>
    UIMessage<string, string> ClaimedQuestId { get; }

    UIMessage<string> GotoQuestId { get; }

    UIMessage ToBattlePass { get; }

    /// <summary>The first of the shown countdowns has run out.</summary>
    bool NeedUpdateData { get; }

    /// <param name="currentTime">Unscaled seconds.</param>
    void Update(double currentTime);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}

/// <summary>The rewards of all account levels, as a strip.</summary>
public interface IPlayerProfileWindow : IExtendedWindow
{
    void SetRewardsByLevel(
        IReadOnlyDictionary<int, IReadOnlyList<BaseRewardContent>> rewardsByLevel, int currentLevel, ICommonTooltipPopup tooltipPopup);
}

public interface IPlayerProfileHintPopup : IExtendedWindow
{
    UIMessage Close { get; }
}
