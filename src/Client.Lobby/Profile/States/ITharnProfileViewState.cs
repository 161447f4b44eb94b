using Client.Analytics;
using Client.View;
using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>What the creature room is about at a moment: the team and its creatures, or what one of them carries.</summary>
public interface IProfileSubState
{
    /// <summary>For statistics.</summary>
    string ScreenName { get; }

    void Enter(IMetaData metaData);

    void Exit();

    /// <summary>The player does not buy what he was looking at.</summary>
    void CancelPreview();

    /// <summary>Each frame: shows what is new and carries out what was pressed.</summary>
    void Update(IMetaData metaData);

    /// <summary>These have just been shown to the player.</summary>
    void HandleNewRewards(IMetaData metaData, RewardCollection rewards);
}

/// <summary>The creature room as its states see it: leads from one to the next, and opens what lies above them.</summary>
public interface ITharnProfileViewState
{
    IRewardContainer Rewards { get; }

    /// <summary>Something covers the room, so it stays as it is.</summary>
    bool IsPopupOpen { get; }

    void ShowStorePopup();

    void ShowBlackMarketPopup();

    void ShowCraftPopup(ContentViewModel model, SlotId autoEquipSlot);

    /// <param name="tharnSlotId">The selected slot.</param>
    /// <param name="tharnId">The selected creature; null for the one in the slot.</param>
    void SetTharnState(SlotId tharnSlotId, ContentId? tharnId);

    /// <summary>Turns to what a creature carries. The back key leads to the creature.</summary>
    void SetEquipmentState(EquipmentPlace place);

    /// <summary>Tells all of a creature. The back key leads to where the player was.</summary>
    /// <param name="tharnSlotId">The creature's slot.</param>
    /// <param name="origin">Null for the creature itself.</param>
    void SetTharnFullInfoState(SlotId tharnSlotId, ContentId tharnId, EquipmentPlace? origin);
}

/// <summary>A slot of a creature, and where the creature stands.</summary>
public sealed record EquipmentPlace(EquipmentType Type, SlotId SlotId, SlotId TharnSlotId, ContentId TharnId);

/// <summary>What all states of the creature room work with.</summary>
public sealed record ProfileRoom(
    ITharnProfileViewState View, IProfileWindow Window, IMetaUpBarWindow UpBar, PromoVideoUpdater PromoVideo, IProfile3DView Stage,
    INotifyHelper News,
    BusySpinner Spinner, TutorialScreens Tutorials, BaseViewStateArgs Services)
{
    private string? _refusal;

    /// <summary>
    /// Says what became of an order that was not carried out: at once, or when nothing covers the room any more.
    /// </summary>
    public void Refuse(MetaResponse response) =>
        _refusal = response.IsLost ? "store.error.noanswer" : "profile.tooltip.refused";

    /// <summary>Each frame in which the player sees the room.</summary>
    public void TellRefusal()
    {
        if (_refusal is null) return;
        Window.Message.SendSmallMessage(_refusal);
        _refusal = null;
    }

    /// <summary>Only creatures about which there is a film have a button for it.</summary>
    public void TryShowPromoVideoButton(IMetaData metaData, TharnViewModel tharn)
    {
        if (metaData.Catalog.PromoVideo.PromoVideoEnabled && tharn.GetPromoVideoUrl(metaData) is { Length: > 0 } url)
            Window.PromoVideoView.SetData(url);
        else Window.PromoVideoView.Hide();
    }

    /// <summary>Names the screen for statistics.</summary>
    public void NameScreen(string name)
    {
        Services.HeatmapHelper?.ChangeWindow(name);
        UiAnalyticsService.SetScreenName(name);
    }

    /// <param name="angle">Degrees.</param>
    public void Rotate(float angle)
    {
        if (Stage.State != Profile3DState.Activated) return;
        Stage.RotateTharn(angle);
        Stage.RotateItem(angle);
    }
}
