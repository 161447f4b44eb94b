using Client.Texts;
using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>The team and its creatures: here the player looks at them, buys them, lets them grow and chooses who fights.</summary>
public sealed class TharnProfileSubState(SlotId selectedTharnSlotId, ContentId? selectedTharnId, ProfileRoom room)
    : ProfileSubStateBase<TharnViewModel>(selectedTharnSlotId, selectedTharnId, "meta_tharn", room)
{
    private const string WindowName = "upbar.dropteam";

    protected override IActionPanelEvents<TharnViewModel> ActionPanel => Window.TharnDescription.ActionPanel;

    public override void HandleNewRewards(IMetaData metaData, RewardCollection rewards)
    {
        if (rewards.Origin == RewardOrigin.TharnPurchase)
        {
            TrySelectItemById(metaData, GetEquippedItemId(metaData));
            if (rewards.Replaced is { } replaced && GetSlot(metaData).Content is { } bought)
                Window.Message.SendSmallMessage("profile.tooltip.replaced", GetName(bought), GetName(replaced));
        }
        else if (rewards is { Origin: RewardOrigin.DropTeamSlotPurchase, Contents: [TharnSlotRewardContent slot, ..] })
        {
            SelectSlot(metaData, slot.Id);
        }
    }

    protected override IReadOnlyList<TharnSlotViewModel> GetInventorySlots(IMetaData metaData) => metaData.Inventory.DropTeam;

    protected override MetaTutorialUpdater CreateTutorial() => new TharnProfileTutorialUpdater(Room.Tutorials, Window, this);

    protected override void OnEnter(IMetaData metaData)
    {
        Window.Inventory.SetTharnHeader(GetSlot(metaData));
        Room.UpBar.SetWindowName(WindowName);
        (Window.SwipeView.BaseSpeed, Window.SwipeView.BaseRotation) = (0, 180);
    }

    protected override void OnExit()
    {
    }

    protected override void OnUpdate(IMetaData metaData)
    {
        var description = Window.TharnDescription;
        if (Window.SwipeView.Tap.TryGet()) Room.Stage.ShowTharnFx(LobbyTharnFx.PlayTapTharn);
        else if (Window.PromoVideoView.Play.TryGet(out var film)) Room.PromoVideo.Play(film, "tharn_profile");
        else if (description.WeaponDetailSlotSelected.TryGet(out var weapon)) Open(EquipmentType.WeaponDetail, weapon.Id);
        else if (description.ArmorSlotSelected.TryGet(out var armor)) Open(EquipmentType.ArmorDetail, armor.Id);
        else if (description.AbilitySlotSelected.TryGet(out var ability)) Open(EquipmentType.Ability, ability.Id);

        void Open(EquipmentType type, SlotId slot)
        {
            if (SelectedItemId is { } tharnId) Room.View.SetEquipmentState(new EquipmentPlace(type, slot, SelectedSlotId, tharnId));
        }
    }

    protected override void OnSelectSlot(IMetaData metaData)
    {
        var slot = GetSlot(metaData);
        Window.Inventory.SetTharnHeader(slot);
        Window.Inventory.FillInventory(slot.GetInventoryPage());
    }

    protected override void OnSelectItem(IMetaData metaData, TharnViewModel tharn)
    {
        var slot = GetSlot(metaData);
        Window.TharnStats.SetTharnData(tharn);
        Window.Buttons.SetTharnData(tharn, slot);
        Room.TryShowPromoVideoButton(metaData, tharn);
        Window.TharnDescription.SetTharnData(tharn, slot);
        Room.Stage.ShowTharn(tharn.GetRenderData(), tharn.Size, immediately: false);
        Room.Stage.ShowTharnFx(tharn.IsOutOfReach ? LobbyTharnFx.PlayLocked : LobbyTharnFx.PlayDefault);
    }

    protected override void OnSelectEmptyItem(IMetaData metaData)
    {
        var slot = GetSlot(metaData);
        Window.Buttons.SetEmptyTharnSlot(slot.Id);
        Window.TharnDescription.SetEmpty();
        Window.TharnStats.SetEmpty();
        Window.PromoVideoView.Hide();
        Room.Stage.ShowEmptyTharnPlatform(slot.Sizes.FirstOrDefault());
    }

    protected override Task<MetaResponse> Purchase(IMetaData metaData, TharnViewModel tharn, ProfileAction action, string? analyticsEvent)
    {
        if (action == ProfileAction.LevelUp) Room.Stage.ShowTharnFx(LobbyTharnFx.PlayLevelUp);
        if (action == ProfileAction.RankUp)
        {
            Room.Stage.ShowTharnFx(tharn.Rank switch
            {
                TharnRank.A => LobbyTharnFx.PlayGradeUpS,
                TharnRank.B => LobbyTharnFx.PlayGradeUpA,
                _ => LobbyTharnFx.PlayGradeUpB,
            });
        }

        return base.Purchase(metaData, tharn, action, analyticsEvent);
    }

    protected override void OnShowPreview(IMetaData metaData, TharnViewModel tharn, ProfileAction action)
    {
        var isUpgrade = action is ProfileAction.LevelUp or ProfileAction.RankUp;
        if (isUpgrade)
        {
            foreach (var slot in tharn.Equipment.AbilitySlots)
            {
                if (slot.Lock.LockReason == LockReason.LockedByTharnLevel && slot.Lock.RequiredTharnLevel == tharn.Level + 1)
                    Window.TharnDescription.SetAbilitySlotPreview(slot.Id);
            }
        }

        Window.TharnDescription.PreviewPurchase(tharn, action);
        Window.TharnDescription.SetConfirmation(tharn);
        Window.TharnStats.SetConfirmation(true, isUpgrade);
        Window.PromoVideoView.Hide();
        Room.Stage.ConfirmTharn(tharn.DbId, tharn.Size, fullTharnInfo: false);
        Room.Stage.ShowTharnFx(action switch
        {
            ProfileAction.Buy => LobbyTharnFx.PlayBeforeBuy,
            ProfileAction.LevelUp => LobbyTharnFx.PlayBeforeLevelUp,
            _ => tharn.Rank switch
            {
                TharnRank.D => LobbyTharnFx.PlayBeforeGradeUpC,
                TharnRank.C => LobbyTharnFx.PlayBeforeGradeUpB,
                TharnRank.B => LobbyTharnFx.PlayBeforeGradeUpA,
                _ => LobbyTharnFx.PlayBeforeGradeUpS,
            },
        });
    }

    protected override void OnClosePreview(ProfileAction action, bool isSuccess)
    {
        Room.UpBar.SetWindowName(WindowName);
        Window.TharnStats.SetConfirmation(false, isSuccess && action is (ProfileAction.LevelUp or ProfileAction.RankUp));
        Window.TharnDescription.ResetPreview(action, isSuccess);
        Room.Stage.ShowTharnFx(LobbyTharnFx.PlayDefault);
    }

    protected override bool RemoveNewItemNotification(ContentId id) => Room.News.NewTharnData.RemoveTharn(id);

    protected override void RemoveAccessNotification(ContentId id)
    {
    }

    protected override void ShowTharnInfo()
    {
        if (SelectedItemId is { } id) Room.View.SetTharnFullInfoState(SelectedSlotId, id, null);
    }

    private string GetName(TharnViewModel tharn) => "@" + Room.Services.TharnDb?.GetUi(tharn.DbId)?.DisplayName;

    private TharnSlotViewModel GetSlot(IMetaData metaData) => GetInventorySlots(metaData)[SelectedSlotId.Index];
}
