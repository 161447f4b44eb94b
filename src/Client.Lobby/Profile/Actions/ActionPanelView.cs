/*
 * Drives a purchase panel in two steps and reports each outcome as a message. SetData comes first:
 * it stores the thing and its slot, derives CurrentAction from the thing's state, draws the widget
 * and binds the three buttons. Buy then previews or crafts, Confirm reports the purchase or says
 * what is lacking, and Cancel fills the panel again. Data and CurrentAction are the state these
 * steps share, and Tell sends both with most messages. Subclasses supply the notification marks,
 * the wallet style and the test for tutorial hints.
 */
using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The screen's parts that all action panels share.</summary>
public sealed record ActionPanelParts(
    CurrencyConverterWidget Converter, ToBlackMarketWidget ToBlackMarket, ITharnDb TharnDb, ITharnProfileNotifications Notifications);

/// <summary>
/// Shows what can be done with a thing and tells what was pressed. Two presses buy: the first shows what it would bring. Panels of several
/// kinds may share a widget; it obeys the one that was filled last.
/// </summary>
public abstract class ActionPanelView<T> : IActionPanelEvents<T> where T : ContentViewModel
{
    private readonly ActionPanelParts _parts;

    /// <summary>When the player saw what his purchase would bring.</summary>
    private double _previewedAt;

    protected ActionPanelView(ProfileActionPanelWidget widget, ActionPanelParts parts)
    {
        (Widget, _parts) = (widget, parts);
        // These widgets come with the shared parts, so they are bound once here, while SetData
        // binds the panel's own buttons at each filling. Before the first SetData, Tell finds no
        // Data and sends nothing.
        parts.Converter.Convert.Clicked.AddListener(() => Tell(ConfirmPurchaseWithConversion));
        parts.ToBlackMarket.AcceptButton.Clicked.AddListener(ToBlackMarket.Set);
    }

    /// <summary>
    /// Stays None where SetData finds nothing to buy or improve, as at the maximum level or behind
    /// a lock other than purchase.
    /// </summary>
    public ProfileAction CurrentAction { get; private set; }

    public UIMessage<T, ProfileAction> CancelPurchase { get; } = new();

    public UIMessage<T, ProfileAction> PreviewPurchase { get; } = new();

    public UIMessage<T, ProfileAction> ConfirmPurchase { get; } = new();

    /// <summary>
    /// Sent by the converter's button, not by Confirm, which only opens that popup when money is
    /// lacking.
    /// </summary>
    public UIMessage<T, ProfileAction> ConfirmPurchaseWithConversion { get; } = new();

    /// <summary>
    /// Sent on the first press, without preview or confirmation, when the thing is bought for
    /// shards.
    /// </summary>
    public UIMessage<T, ProfileAction> Craft { get; } = new();

    /// <summary>
    /// Sent when a price can't be covered and has no conversion. For hard currency that happens on
    /// the first press; the second sends ToBank instead.
    /// </summary>
    public UIMessage<PriceData> NotEnoughMoney { get; } = new();

    public UIMessage ToBank { get; } = new();

    public UIMessage ToBlackMarket { get; } = new();

    protected ProfileActionPanelWidget Widget { get; }

    protected ITharnProfileNotifications Notifications => _parts.Notifications;

    /// <summary>What is shown; null before the first.</summary>
    protected T? Data { get; private set; }

    /// <summary>What it is shown for.</summary>
    protected ContentSlotViewModel? SelectedSlot { get; private set; }

    /// <summary>See <see cref="ProfileDnaProgressWidget.Style"/>.</summary>
    protected virtual int BaseDnaWalletStyle => 0;

    /// <summary>
    /// Needs Data, so it may be read only after SetData. Every action but Buy takes the upgrade
    /// price.
    /// </summary>
    private PriceData? Price => CurrentAction == ProfileAction.Buy ? Data!.Lock.UnlockPrice : Data!.UpgradePrice;

    /// <summary>
    /// Resetting CurrentAction first matters, as several states below don't set it and would keep
    /// the action of the thing shown before.
    /// </summary>
    public void SetData(T data, ContentSlotViewModel selectedSlot)
    {
        (Data, SelectedSlot, CurrentAction) = (data, selectedSlot, ProfileAction.None);
        // FindMarks runs while CurrentAction is still None, so an override can't rely on it.
        Widget.PurchaseWidget.SetNotifications(FindMarks(data));
        _parts.Converter.HidePopup();
        _parts.ToBlackMarket.HidePopup();
        // Must come before the switch: SetLocked may choose another style for a purchase, and this
        // would overwrite it.
        Widget.ProfileDnaProgress.Style.ApplyStyle(BaseDnaWalletStyle);
        var (name, shards) = (_parts.TharnDb.GetUi(data.TharnDbId)?.DisplayName, data.ShardsOwnedAmount);
        switch (data.State)
        {
            case ContentState.RankUp:
                CurrentAction = ProfileAction.RankUp;
                Widget.SetRankUpState(name, data.UpgradePrice, shards);
                break;
            case ContentState.LevelUp:
                CurrentAction = ProfileAction.LevelUp;
                Widget.SetLevelUpState(name, data.UpgradePrice, data.UpgradeShardsPrice, shards);
                break;
            case ContentState.MaxProgression:
                Widget.SetMaxLevelState(name, shards);
                break;
            case ContentState.Locked:
                SetLocked(data, name, shards);
                break;
            default:
                Widget.SetUnlockedState();
                break;
        }

        var buttons = Widget.PurchaseWidget;
        buttons.PurchaseButton.Does(Buy);
        buttons.ConfirmButton.Does(Confirm);
        buttons.CancelButton.Does(Cancel);
    }

    public void ShowTutorialFlag(TutorialFlag flag)
    {
        // The check for null comes first because the overrides of LeadsHere read Data and
        // SelectedSlot, which SetData fills together.
        if (Data is null || !LeadsHere(flag)) return;
        var buttons = Widget.PurchaseWidget;
        buttons.PurchaseTutorial.Show();
        flag.IsShown = true;
        // Crafting happens on the first press, so there is no confirmation to point at.
        if (flag.Settings.Type is TutorialFlagType.CraftTharn or TutorialFlagType.CraftAbility or TutorialFlagType.CraftDetail) return;
        buttons.ConfirmationTutorial.Show();
        buttons.TutorialTooltip.Active = true;
        buttons.TutorialTooltipText.Localize(flag.Settings.Type == TutorialFlagType.TharnLevelUp
            ? "tutorial.meta.levelup"
            : "tutorial.meta.buy");
    }

    public void HideTutorialFlags()
    {
        Widget.PurchaseWidget.PurchaseTutorial.Hide();
        Widget.PurchaseWidget.ConfirmationTutorial.Hide();
        Widget.PurchaseWidget.TutorialTooltip.Active = false;
    }

    protected abstract NotificationData FindMarks(T data);

    /// <summary>The hint wants this thing bought, improved or made.</summary>
    protected abstract bool LeadsHere(TutorialFlag flag);

    private void SetLocked(T data, string? name, int shards)
    {
        var reason = data.Lock;
        switch (reason.LockReason)
        {
            case LockReason.LockedByPurchase:
                CurrentAction = ProfileAction.Buy;
                // Shards may stand in either price, since a thing can be offered for money, for
                // shards or for both.
                var asksForShards = reason is { UnlockPrice.CurrencyType: CurrencyType.Shard }
                    or { OtherPrice.CurrencyType: CurrencyType.Shard };
                // Style 2 is used only where the base style is 0 and shards are asked for. A panel
                // with base style 1 keeps 1 even then.
                Widget.SetBuyState(
                    name, reason.UnlockPrice, reason.OtherPrice, asksForShards && BaseDnaWalletStyle == 0 ? 2 : BaseDnaWalletStyle, shards);
                break;
            case LockReason.LockedByPlayerLevel:
                Widget.SetLockedState(name, shards, "common.notenough.1", "profile.lvl.required", reason.RequiredPlayerLevel);
                break;
            case LockReason.LockedBySlotNumber:
                Widget.SetLockedState(
                    name, shards, "skill.button.requirement.1", "dropteam.tharnslot.1", new SlotNumber(reason.RequiredSlotNumber).Name);
                break;
            case LockReason.LockedByTharnPurchase:
                Widget.SetLockedState(name, shards, "skill.button.requirement.1", name);
                break;
            case LockReason.LockedByTharnLevel:
                Widget.SetLockedState(
                    name, shards, "perk.button.requirement", "common.tharn.level.requirement", "@" + name, reason.RequiredTharnLevel);
                break;
            default:
                // Reasons without a text of their own still look locked, with no description, and
                // are logged.
                Widget.SetLockedState(name, shards, "perk.button.lock", null);
                Log.Error($"Unhandled {typeof(T).Name} item state!\nDbId: {data.DbId}, BlueprintId: {data.Id.ShopId}, ItemId: {data.Id.ItemId}, State: {reason.LockReason}");
                break;
        }
    }

    private void Tell(UIMessage<T, ProfileAction> message)
    {
        if (Data is { } data) message.Set(data, CurrentAction);
    }

    /// <summary>
    /// The first press. A purchase for shards is reported as Craft at once; anything else shows the
    /// confirmation and, if funds are lacking, says so right away.
    /// </summary>
    private void Buy()
    {
        if (CurrentAction == ProfileAction.Buy && Price is { CurrencyType: CurrencyType.Shard })
        {
            Tell(Craft);
            return;
        }

        var shards = Data!.UpgradeShardsPrice;
        // Confirm ignores presses until PriceButton.SecondsToRead have passed from here, so a
        // quick double press doesn't buy.
        _previewedAt = Runtime.Current.Clock.Time;
        Widget.SetConfirmationState(Price, shards);
        Tell(PreviewPurchase);
        // Lacking shards are dealt with before lacking money, so one press doesn't raise both
        // popups. An upgrade short of both shows only the black market.
        if (CurrentAction != ProfileAction.Buy && shards is { IsAffordable: false }) _parts.ToBlackMarket.Show();
        else if (Price is { IsAffordable: false } price) AskForMoney(price);
    }

    private void Confirm()
    {
        // It appears where the first press was.
        if (Runtime.Current.Clock.Time < _previewedAt + PriceButton.SecondsToRead) return;
        // Upgrade shards have no part in a first purchase, so they mustn't hold it up.
        var shards = CurrentAction == ProfileAction.Buy ? null : Data!.UpgradeShardsPrice;
        // With no price at all there is nothing to confirm, and the press is dropped.
        if (Price is null && shards is null) return;
        // The first obstacle decides. A null Price passes the second test, so an upgrade paid in
        // shards alone is confirmed once they suffice. Lacking hard currency without a conversion
        // leads to the bank; any other shortage goes to AskForMoney.
        if (shards is { IsAffordable: false }) _parts.ToBlackMarket.Show();
        else if (Price is not { IsAffordable: false } price) Tell(ConfirmPurchase);
        else if (price is { PriceConversion: null, CurrencyType: CurrencyType.Hard }) ToBank.Set();
        else AskForMoney(price);
    }

    private void AskForMoney(PriceData price)
    {
        // With 300 soft against a price of 500, 200 are missing. If the wallet can convert hard
        // currency into those 200, PriceConversion is set and the popup opens; otherwise
        // NotEnoughMoney is sent.
        if (price.PriceConversion is null) NotEnoughMoney.Set(price);
        else _parts.Converter.ShowConversionPopup(price);
    }

    private void Cancel()
    {
        if (Data is not { } data) return;
        // Filling the panel again closes the popups and leaves the confirmation look. It also
        // derives CurrentAction anew, so the message after it carries the action on offer.
        SetData(data, SelectedSlot!);
        Tell(CancelPurchase);
    }
}
