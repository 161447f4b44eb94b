/*
 * Adapts the shared action panel to creatures and to their equipment. Both classes only answer
 * what the base asks: which marks the buy button gets when the panel is filled, and whether a
 * tutorial hint leads to what is shown. The base reads these answers in SetData and
 * ShowTutorialFlag.
 */
using Client.Tutorials;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>For creatures.</summary>
public sealed class TharnActionPanelView(ProfileActionPanelWidget widget, ActionPanelParts parts)
    : ActionPanelView<TharnViewModel>(widget, parts)
{
    /// <summary>
    /// Not being 0, it also keeps the base from switching to style 2 when a creature costs shards.
    /// </summary>
    protected override int BaseDnaWalletStyle => 1;

    protected override NotificationData FindMarks(TharnViewModel data) => Notifications.GetTharnBuyButtonNotifications(data);

    /// <summary>
    /// Purchase hints are matched by slot and not by creature, so any creature that can be bought
    /// there will do. Level-up and craft hints name the creature and ignore the slot.
    /// </summary>
    protected override bool LeadsHere(TutorialFlag flag) => flag.Settings.Type switch
    {
        TutorialFlagType.TharnPurchase or TutorialFlagType.TharnPurchaseSlot3 =>
            flag.MetaSettings.TharnSlotIndex == SelectedSlot!.Id.Index && CurrentAction == ProfileAction.Buy && Data!.CanPurchase,
        TutorialFlagType.TharnLevelUp =>
            flag.MetaSettings.TharnContentId == Data!.Id && CurrentAction == ProfileAction.LevelUp && Data.CanLevelUpWithMoney,
        TutorialFlagType.CraftTharn => !flag.MetaSettings.IsAutoCrafted && flag.MetaSettings.TharnContentId == Data!.Id,
        _ => false,
    };
}

/// <summary>For what creatures carry.</summary>
/// <param name="purchaseHint">The hint that wants such a thing bought.</param>
/// <param name="craftHint">The hint that wants one made; null where there is none.</param>
public sealed class EquipmentActionPanelView<T>(
    ProfileActionPanelWidget widget, ActionPanelParts parts, TutorialFlagType purchaseHint, TutorialFlagType? craftHint)
    : ActionPanelView<T>(widget, parts)
    where T : EquipmentContentViewModel
{
    protected override NotificationData FindMarks(T data) => Notifications.GetItemBuyButtonNotifications(data);

    protected override bool LeadsHere(TutorialFlag flag)
    {
        var (type, wanted) = (flag.Settings.Type, flag.MetaSettings);
        // Slot and thing must both match. Where craftHint is null, type == craftHint is false for
        // every hint, so only the purchase hint can lead here.
        return wanted.EquipmentSlotIndex == SelectedSlot!.Id.Index && wanted.EquipmentContentId == Data!.Id
            && ((type == purchaseHint && Data.CanPurchaseWithMoney) || (type == craftHint && !wanted.IsAutoCrafted));
    }
}
