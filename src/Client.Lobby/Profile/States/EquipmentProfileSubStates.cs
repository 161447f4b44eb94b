using Client.Texts;
using Session.Models;
using Tharn.Sim.Physics.Objects;

namespace Client.Lobby;

/// <summary>What one creature carries of a kind, and what it could carry in its place.</summary>
public abstract class EquipmentProfileSubState<TModel>(
    EquipmentPlace place, string screenName, string windowName, RewardOrigin origin, ProfileRoom room)
    : ProfileSubStateBase<TModel>(place.SlotId, null, screenName, room)
    where TModel : EquipmentContentViewModel
{
    private int _tharnDbId;

    protected override IActionPanelEvents<TModel> ActionPanel => Description.ActionPanel;

    protected abstract ICommonItemDescriptionView<TModel> Description { get; }

    /// <summary>Whose equipment it is.</summary>
    protected ContentId TharnId => place.TharnId;

    public override void HandleNewRewards(IMetaData metaData, RewardCollection rewards)
    {
        if (rewards.Origin == origin) SelectedItemId = GetEquippedItemId(metaData);
    }

    protected override void OnEnter(IMetaData metaData)
    {
        Description.Show();
        Window.SwipeView.BaseSpeed = 0;
        ShowName(metaData);
    }

    protected override void OnExit() => Description.Hide();

    protected override void OnSelectSlot(IMetaData metaData)
    {
        ShowName(metaData);
        Window.Inventory.FillInventory(GetSlot(metaData).GetInventoryPage());
    }

    protected override void OnSelectItem(IMetaData metaData, TModel item) => Description.SetData(item, GetSlot(metaData));

    protected override void OnSelectEmptyItem(IMetaData metaData)
    {
    }

    protected override void OnClosePreview(ProfileAction action, bool isSuccess) => Room.UpBar.SetWindowName(windowName, _tharnDbId);

    protected override bool RemoveNewItemNotification(ContentId id) => Room.News.NewEquipmentData.RemoveEquipItem(id);

    protected override void RemoveAccessNotification(ContentId id) => Room.News.NewEquipmentAccessData.RemoveEquipAccess(place.TharnId, id);

    protected override void ShowTharnInfo() =>
        Room.View.SetTharnFullInfoState(place.TharnSlotId, place.TharnId, place with { SlotId = SelectedSlotId });

    /// <summary>One that was for sale may have come to the player meanwhile, as part of an offer.</summary>
    protected TharnViewModel GetTharn(IMetaData metaData) =>
        metaData.Inventory.FindTharn(place.TharnId) ?? RewardParser.GetStrongestTharnCopy(metaData.Inventory, new(place.TharnId.ShopId!))
        ?? throw new InvalidOperationException($"The player does not have {place.TharnId} any more.");

    protected ContentSlotViewModel<TModel> GetSlot(IMetaData metaData) => GetInventorySlots(metaData)[SelectedSlotId.Index];

    protected void ShowLock(TharnViewModel tharn)
    {
        if (tharn.IsOutOfReach) Room.Stage.ShowTharnFx(LobbyTharnFx.PlayLocked);
    }

    private void ShowName(IMetaData metaData)
    {
        _tharnDbId = GetTharn(metaData).DbId;
        Room.UpBar.SetWindowName(windowName, _tharnDbId);
    }
}

/// <summary>The parts of a weapon, seen on it.</summary>
public sealed class WeaponDetailProfileSubState(EquipmentPlace place, ProfileRoom room)
    : EquipmentProfileSubState<WeaponDetailViewModel>(
        place, "meta_weapon", "parts.weapon.tharn_partname", RewardOrigin.WeaponPurchase, room)
{
    protected override ICommonItemDescriptionView<WeaponDetailViewModel> Description => Window.WeaponDescription;

    protected override MetaTutorialUpdater CreateTutorial() => new WeaponProfileTutorialUpdater(Room.Tutorials, Window);

    protected override IReadOnlyList<WeaponDetailSlotViewModel> GetInventorySlots(IMetaData metaData) =>
        GetTharn(metaData).Equipment.WeaponDetailSlots;

    protected override void OnSelectSlot(IMetaData metaData)
    {
        base.OnSelectSlot(metaData);
        Window.Inventory.SetWeaponsHeader(SelectedSlotId.Number);
    }

    protected override void OnSelectItem(IMetaData metaData, WeaponDetailViewModel detail)
    {
        base.OnSelectItem(metaData, detail);
        var tharn = GetTharn(metaData);
        Window.Buttons.SetWeaponDetailData(detail, (WeaponDetailSlotViewModel)GetSlot(metaData));
        var shown = tharn.GetRenderData();
        Room.Stage.SetWeaponDetailsView(
            Choose(WeaponDetailType.Scope, shown.ScopeDbId), Choose(WeaponDetailType.Ammo, shown.AmmoDbId),
            Choose(WeaponDetailType.Barrel, shown.BarrelDbId));
        ShowLock(tharn);
        Room.Stage.ZoomToWeaponDetail(detail.Type, isConfirmation: false);

        int Choose(WeaponDetailType type, int installed) => detail.Type == type ? detail.DbId : installed;
    }

    protected override void OnShowPreview(IMetaData metaData, WeaponDetailViewModel detail, ProfileAction action) =>
        Room.Stage.ZoomToWeaponDetail(detail.Type, isConfirmation: true);

    /// <summary>It would turn out of the picture.</summary>
    protected override void ProcessRotation() => Room.Rotate(180);
}

/// <summary>The armour of a creature, seen on it.</summary>
public sealed class ArmorDetailProfileSubState(EquipmentPlace place, ProfileRoom room)
    : EquipmentProfileSubState<ArmorDetailViewModel>(
        place, "meta_armor", "parts.equipment.tharn_partname", RewardOrigin.ArmorPurchase, room)
{
    protected override ICommonItemDescriptionView<ArmorDetailViewModel> Description => Window.ArmorDescription;

    protected override MetaTutorialUpdater CreateTutorial() => new ArmorProfileTutorialUpdater(Room.Tutorials, Window);

    protected override IReadOnlyList<ArmorDetailSlotViewModel> GetInventorySlots(IMetaData metaData) =>
        GetTharn(metaData).Equipment.ArmorDetailSlots;

    protected override void OnSelectSlot(IMetaData metaData)
    {
        base.OnSelectSlot(metaData);
        Window.Inventory.SetArmorHeader(SelectedSlotId.Number);
    }

    protected override void OnSelectItem(IMetaData metaData, ArmorDetailViewModel detail)
    {
        base.OnSelectItem(metaData, detail);
        var tharn = GetTharn(metaData);
        Window.Buttons.SetArmorData(detail, (ArmorDetailSlotViewModel)GetSlot(metaData));
        var shown = tharn.GetRenderData();
        shown = detail.Type switch
        {
            ArmorDetailType.Armor => shown with { ArmorDbId = detail.DbId },
            ArmorDetailType.Implant => shown with { ImplantDbId = detail.DbId },
            ArmorDetailType.Reactor => shown with { ReactorDbId = detail.DbId },
            _ => shown,
        };
        Room.Stage.ShowTharn(shown, tharn.Size, immediately: false);
        ShowLock(tharn);
    }

    protected override void OnShowPreview(IMetaData metaData, ArmorDetailViewModel detail, ProfileAction action)
    {
        var tharn = GetTharn(metaData);
        Room.Stage.ConfirmTharn(tharn.DbId, tharn.Size, fullTharnInfo: false);
    }
}

/// <summary>The abilities of a creature, each on a plate of its own.</summary>
public sealed class AbilityProfileSubState(EquipmentPlace place, ProfileRoom room)
    : EquipmentProfileSubState<AbilityViewModel>(place, "meta_ability", "upbar.skill", RewardOrigin.AbilityPurchase, room)
{
    protected override ICommonItemDescriptionView<AbilityViewModel> Description => Window.AbilityDescription;

    protected override MetaTutorialUpdater CreateTutorial() => new AbilityProfileTutorialUpdater(Room.Tutorials, Window, this, TharnId);

    protected override IReadOnlyList<AbilitySlotViewModel> GetInventorySlots(IMetaData metaData) =>
        GetTharn(metaData).Equipment.AbilitySlots;

    protected override void OnEnter(IMetaData metaData)
    {
        base.OnEnter(metaData);
        TurnSlowly(true);
    }

    protected override void OnSelectSlot(IMetaData metaData)
    {
        base.OnSelectSlot(metaData);
        Window.Inventory.SetAbilitiesHeader(
            SelectedSlotId.Number, GetTharn(metaData).DbId, ((AbilitySlotViewModel)GetSlot(metaData)).IsNative);
    }

    protected override void OnSelectItem(IMetaData metaData, AbilityViewModel ability)
    {
        base.OnSelectItem(metaData, ability);
        Window.Buttons.SetAbilityData(ability, (AbilitySlotViewModel)GetSlot(metaData));
        Room.Stage.ShowAbility(ability.DbId, ability.Rarity);
    }

    protected override void OnSelectEmptyItem(IMetaData metaData)
    {
        Window.Buttons.SetEmptyAbilitySlot(SelectedSlotId);
        Description.SetEmpty();
        Room.Stage.ShowEmptyItemPlatform();
    }

    protected override void OnShowPreview(IMetaData metaData, AbilityViewModel ability, ProfileAction action)
    {
        TurnSlowly(false);
        Room.Stage.ConfirmItem();
    }

    protected override void OnClosePreview(ProfileAction action, bool isSuccess)
    {
        base.OnClosePreview(action, isSuccess);
        TurnSlowly(true);
    }

    private void TurnSlowly(bool isOn) => (Window.SwipeView.BaseSpeed, Window.SwipeView.BaseRotation) = (isOn ? 0.03f : 0, 180);
}
