using Client.Tutorials;
using Client.View;

namespace Client.Lobby;

/// <summary>The player's team in a row of cells.</summary>
public interface ITeamSlotsView
{
    /// <summary>A creature, an empty slot or one for sale was pressed.</summary>
    UIMessage<ContentSlotViewModel> SlotSelected { get; }

    void FillSlots(IReadOnlyList<ISlotWidgetData> slots);

    /// <param name="flag">What the player should find.</param>
    /// <param name="tharn">In the selected slot.</param>
    void ShowTharnProfileTutorialFlag(TutorialFlag flag, ContentId? tharn = null);

    void HideAllTutorialFlags();

    void Clear();
}
