using Client.Screens;
using Client.View;
using Session.Models;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The creature room. What it is about at a moment is one of its states.</summary>
public sealed class ProfileViewState : BaseMetaViewState, ITharnProfileViewState, IRewardShowHandler
{
    internal const string Id = "meta_profile";

    private readonly SlotId _initialSlotId;
    private readonly ProfileRoom _room;
    private readonly AutoCraftUpdater _craft;
    private readonly SlotPurchaseUpdater _slotPurchase;
    private readonly IFactionTutorialWindow _factionWindow;
    private readonly ISlotPurchasePopup _slotPopup;
    private readonly StoreUpdater _store;
    private readonly RewardPopupUpdater _rewardPopup;
    private IProfileSubState? _currentSubState;
    private IProfileSubState? _nextSubState;
    private SlotId? _showOffSlot;

    /// <param name="viewArgs">The client's services.</param>
    /// <param name="initialSlotId">The team's slot that the player has chosen.</param>
    public ProfileViewState(BaseViewStateArgs viewArgs, SlotId initialSlotId)
        : base(viewArgs, hasUpBar: true, cullingLobbyCamera: true, "profile.header")
    {
        _initialSlotId = initialSlotId;
        Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<IProfileWindow>());
        // A client without the scene still lets the player buy.
        if (viewArgs.FindService(typeof(IProfile3DView)) is null) Parts.Add(ScreenStandIn.Create<IProfile3DView>());
        Rewards = Parts.Get<RewardContainer>();
        _room = Parts.Get<ProfileRoom>();
        _craft = Parts.Get<AutoCraftUpdater>();
        _slotPurchase = Parts.Get<SlotPurchaseUpdater>();
        _factionWindow = Parts.Get<IFactionTutorialWindow>();
        _slotPopup = Parts.Get<ISlotPurchasePopup>();
        _store = Parts.Get<StoreUpdater>();
        _rewardPopup = Parts.Get<RewardPopupUpdater>();
        _store.Below = _room.Window;
        _craft.Refused = _slotPurchase.Refused = _room.Refuse;
    }

    public override string StateId => Id;

    public IRewardContainer Rewards { get; }

    public bool IsPopupOpen => IsBusy || _store.IsOpen || _rewardPopup.IsShown || _slotPopup.IsShown || _room.Spinner.IsBusy;

    protected override string ScreenName => _currentSubState?.ScreenName ?? Id;

    public void ShowStorePopup() => _store.ShowAmber("tharn_profile");

    public void ShowBlackMarketPopup() => SetNewState(new BlackMarketViewState(ViewArgs));

    public void ShowCraftPopup(ContentViewModel model, SlotId autoEquipSlot) => _craft.ShowCraftPopup(model, false, autoEquipSlot);

    public void SetTharnState(SlotId tharnSlotId, ContentId? tharnId) => SetNewState(new TharnProfileSubState(tharnSlotId, tharnId, _room));

    public void SetEquipmentState(EquipmentPlace place)
    {
        SetNewState(CreateEquipmentState(place));
        WindowActionsStack.AddAction(() => SetTharnState(place.TharnSlotId, place.TharnId));
    }

    public void SetTharnFullInfoState(SlotId tharnSlotId, ContentId tharnId, EquipmentPlace? origin)
    {
        SetNewState(new TharnFullInfoProfileSubState(tharnId, _room, GoBack));
        WindowActionsStack.AddAction(GoBack);

        void GoBack()
        {
            // The way on from there to the creature is still known.
            if (origin is not null) SetNewState(CreateEquipmentState(origin));
            else SetTharnState(tharnSlotId, tharnId);
        }
    }

    public void OnEndShow(IApplicationModel applicationModel, RewardCollection rewards) =>
        _currentSubState?.HandleNewRewards(applicationModel.MetaData!, rewards);

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        _showOffSlot = applicationModel.MetaData!.Inventory.DropTeam.FirstOrDefault(static slot => slot.State != SlotState.Full)?.Id;
        if (_room.Stage.State == Profile3DState.Disabled) _room.Stage.ActivateView();
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));
        SetTharnState(_initialSlotId, null);
    }

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        if (ShowOff(metaData)) return;
        if (_room.Window.Slots.SlotSelected.TryGet(out var slot)) _slotPurchase.Offer(slot);
        if (_slotPurchase.Update(metaData)) ShowStorePopup();
        ExplainFactions();
        _currentSubState?.Update(metaData);
    }

    protected override void OnPostModelUpdateMetaDerived(IApplicationModel applicationModel)
    {
        _room.TellRefusal();
        if (_nextSubState is not { } next) return;
        _nextSubState = null;
        _currentSubState?.Exit();
        _currentSubState = next;
        NameScreen();
        next.Enter(applicationModel.MetaData!);
    }

    protected override void OnExitMetaDerived() => _currentSubState?.Exit();

    /// <summary>Two changes in one frame lead to the last.</summary>
    private void SetNewState(IProfileSubState state)
    {
        _currentSubState?.CancelPreview();
        _room.Window.ChangeContent(state is TharnProfileSubState, state is not TharnFullInfoProfileSubState);
        _nextSubState = state;
    }

    private IProfileSubState CreateEquipmentState(EquipmentPlace place) => place.Type switch
    {
        EquipmentType.WeaponDetail => new WeaponDetailProfileSubState(place, _room),
        EquipmentType.ArmorDetail => new ArmorDetailProfileSubState(place, _room),
        _ => new AbilityProfileSubState(place, _room),
    };

    /// <summary>A team that has grown by one is shown in the lobby.</summary>
    private bool ShowOff(IMetaData metaData)
    {
        if (_showOffSlot is not { } id || IsPopupOpen || metaData.Inventory.DropTeam[id.Index] is not { State: SlotState.Full } slot)
            return false;
        if (slot.Id.Number == 3) ViewArgs.AnalyticsService?.SendMarketingEvent("install_slot_3");
        SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState(slot.Id.Index, withCameraMove: true));
        return true;
    }

    private void ExplainFactions()
    {
        if (_room.Window.TharnFullInfoView.FactionInfo.TryGet(out FactionType faction)) _factionWindow.Show(faction);
        else if (_room.Window.TharnFullInfoView.FactionFullInfo.TryGet()) _factionWindow.ShowFull();
        else if (_factionWindow.Close.TryGet()) _factionWindow.Hide();
    }
}
