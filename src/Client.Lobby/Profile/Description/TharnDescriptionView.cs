using Client.Kit;
using Client.Tutorials;
using Client.View;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ITharnDescriptionView"/>
public sealed class TharnDescriptionView(
    ProfileTharnDescriptionWidget widget, TharnEquipmentPanel equipmentPanel, TharnActionPanelView actionPanel, ITharnDb tharnDb)
    : ITharnDescriptionView
{
    private ContentId _tharnId;

    public IActionPanelEvents<TharnViewModel> ActionPanel => actionPanel;

    public UIMessage<WeaponDetailSlotViewModel> WeaponDetailSlotSelected => equipmentPanel.WeaponDetailSlotSelected;

    public UIMessage<ArmorDetailSlotViewModel> ArmorSlotSelected => equipmentPanel.ArmorSlotSelected;

    public UIMessage<AbilitySlotViewModel> AbilitySlotSelected => equipmentPanel.AbilitySlotSelected;

    public UIMessage<ContentId, FactionType> TharnInfo { get; } = new();

    public void SetTharnData(TharnViewModel tharn, TharnSlotViewModel currentSlot)
    {
        equipmentPanel.Clear();
        _tharnId = tharn.Id;
        actionPanel.SetData(tharn, currentSlot);
        var (ui, faction) = (tharnDb.GetUi(tharn.DbId), tharnDb.GetFaction(tharn.DbId));
        widget.TharnInfo.Info.Does(() => TharnInfo.Set(tharn.Id, faction?.Faction ?? FactionType.Default));
        if (ui is not null && faction is not null)
        {
            widget.TharnInfo.SetTharnInfo(ui.DisplayName, tharn.Level, tharn.Rank, tharn.IsEquipped, faction);
            widget.LevelUpAnimation.Rank = (int)tharn.Rank;
        }

        widget.TharnInventory.SetWeaponName(ui?.WeaponName ?? "");
        var power = tharn.FullPower;
        ShowPowers(power, power);
        ShowState(tharn);
        foreach (var slot in tharn.Equipment) slot.FillView(equipmentPanel);
    }

    public void SetConfirmation(TharnViewModel tharn) => ShowPowers(tharn.NextLevelPower, tharn.FullPower);

    public void SetAbilitySlotPreview(SlotId slotId)
    {
        if (equipmentPanel.AbilitySlots.ElementAtOrDefault(slotId.Index) is EmptySlotWidget slot)
            slot.SetState(EmptySlotState.EmptyToBeUnlocked);
    }

    public void SetEmpty() => widget.SetEmpty();

    public void Open() => widget.Animation.Show();

    public void Close() => widget.Animation.Hide();

    public void SetShortDescription() => widget.Animation.Hide();

    public void SetFullDescription() => widget.Animation.Show();

    public void ShowExpAnimation(float fromValue, float toValue) => widget.LevelUpAnimation.PlayExp(fromValue, toValue);

    public void PreviewPurchase(TharnViewModel tharn, ProfileAction action)
    {
        if (action is not (ProfileAction.LevelUp or ProfileAction.RankUp)) return;
        var isRankUp = action == ProfileAction.RankUp;
        widget.TharnInfo.SetUpgradeConfirmation(tharn.Level + 1, isRankUp ? tharn.Rank + 1 : null);
        widget.LevelUpAnimation.SetConfirmation(isRankUp);
    }

    public void ResetPreview(ProfileAction action, bool isActionCompleted)
    {
        if (isActionCompleted && action is ProfileAction.LevelUp or ProfileAction.RankUp)
            widget.LevelUpAnimation.SetUpgrade(action == ProfileAction.RankUp);
        else widget.LevelUpAnimation.SetDefault();
    }

    public void ShowTharnProfileTutorialFlag(TutorialFlag flag)
    {
        actionPanel.ShowTutorialFlag(flag);
        if (flag.MetaSettings.TharnContentId != _tharnId || FindPointer(flag) is not { } pointer) return;
        pointer.Show();
        flag.IsShown = true;
    }

    public void HideAllTutorialFlags()
    {
        actionPanel.HideTutorialFlags();
        widget.TutorialFaction.Hide();
        foreach (var slot in equipmentPanel.WeaponSlots.Concat(equipmentPanel.ArmorSlots).Concat(equipmentPanel.AbilitySlots))
            slot.Tutorial?.Hide();
    }

    public void Clear() => equipmentPanel.Clear();

    private TutorialButtonWidget? FindPointer(TutorialFlag flag)
    {
        return flag.Settings.Type switch
        {
            TutorialFlagType.AbilityPurchase or TutorialFlagType.CraftAbility => At(equipmentPanel.AbilitySlots),
            TutorialFlagType.NewFactionBlue or TutorialFlagType.NewFactionRed or TutorialFlagType.NewFactionGreen => widget.TutorialFaction,
            TutorialFlagType.WeaponDetailPurchase or TutorialFlagType.CraftDetail => At(equipmentPanel.WeaponSlots),
            TutorialFlagType.ArmorDetailPurchase => At(equipmentPanel.ArmorSlots),
            _ => null,
        };

        // Behind any other slot the way would end.
        TutorialButtonWidget? At(IReadOnlyList<EntitySlotWidget> slots) =>
            slots.ElementAtOrDefault(flag.MetaSettings.EquipmentSlotIndex)?.Tutorial;
    }

    private void ShowPowers(TharnFullPower power, TharnFullPower before)
    {
        widget.TharnInventory.SetWeaponPower(power.WeaponsDetailsPower, power.WeaponsDetailsPower > before.WeaponsDetailsPower);
        widget.TharnInventory.SetArmorPower(power.ArmorsDetailsPower, power.ArmorsDetailsPower > before.ArmorsDetailsPower);
        widget.TharnInventory.SetAbilityPower(power.AbilitiesPower, power.AbilitiesPower > before.AbilitiesPower);
    }

    private void ShowState(TharnViewModel tharn)
    {
        switch (tharn.Lock.LockReason)
        {
            case LockReason.Unlocked:
                widget.SetOwned(tharn.State switch
                {
                    ContentState.RankUp => TharnExpLook.NewRank,
                    ContentState.LevelUp => TharnExpLook.NewLevel,
                    _ => TharnExpLook.MaxLevel,
                });
                break;
            case LockReason.LockedByPlayerLevel or LockReason.LockedBySlotNumber or LockReason.LockedByPurchase:
                widget.SetNotBought();
                break;
            default:
                widget.SetEmpty();
                Log.Error($"Unhandled item description state for tharn. DbId: {tharn.DbId}, {tharn.Id}, LockState: {tharn.Lock.LockReason}");
                break;
        }
    }
}
