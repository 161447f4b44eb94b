/*
 * Builds the views of the creature room over the parts of one widget and hands them out as
 * interfaces, so that the code that uses the window works with regions and not with widgets.
 * OnWidgetInstantiate makes all views in one go, and until it has run the view properties return
 * null. The window's own methods only spread a call over several views: confirmation, change of
 * content, tutorial flags and clearing. The concrete types stay in private fields because those
 * calls need members that the interfaces don't have, such as ChangeContent or SetFullDescription.
 */
using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IProfileWindow"/>
public sealed class ProfileWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb,
    ITharnProfileNotifications? notifications = null)
    : BaseWindow<ProfileWidget>(prefabsProvider, uiRootProvider, Template, true, uiPoolManager), IProfileWindow
{
    public const string Template = "profile.prefab";

    /// <summary>
    /// Without notifications an empty implementation takes their place, so the views and panels
    /// built below get an object and not null.
    /// </summary>
    private readonly ITharnProfileNotifications _notifications = notifications ?? new EmptyTharnProfileNotifications();
    private ProfileSlotsView _slots = null!;
    private ProfileInventoryView _inventory = null!;
    private ProfileButtonsView _buttons = null!;
    private TharnDescriptionView _tharnDescription = null!;
    private AbilityDescriptionView _abilityDescription = null!;
    private WeaponDetailDescriptionView _weaponDescription = null!;
    private ArmorDetailDescriptionView _armorDescription = null!;

    public IProfileSlotsView Slots => _slots;

    public IProfileInventoryView Inventory => _inventory;

    public ITharnStatsView TharnStats { get; private set; } = null!;

    public IProfileButtonsView Buttons => _buttons;

    public ITharnDescriptionView TharnDescription => _tharnDescription;

    public IAbilityDescriptionView AbilityDescription => _abilityDescription;

    public IWeaponDescriptionView WeaponDescription => _weaponDescription;

    public IArmorDescriptionView ArmorDescription => _armorDescription;

    public ITharnFullInfoView TharnFullInfoView { get; private set; } = null!;

    public ISwipeView SwipeView { get; private set; } = null!;

    public IPromoVideoView PromoVideoView { get; private set; } = null!;

    /// <summary>
    /// Read from the widget and not from a field, so it needs the widget but none of the views.
    /// OnWidgetInstantiate relies on that when it passes it on.
    /// </summary>
    public IProfileMessage Message => Widget.ProfileMessage;

    /// <summary>
    /// The flag hasSlots guards the row of slots alone: with false that row keeps its state, while
    /// inventory and buttons still follow. Stats and descriptions are not touched here and have to
    /// be told separately.
    /// </summary>
    public void SetConfirmation(bool active, bool hasSlots)
    {
        if (hasSlots) Slots.SetConfirmation(active);
        Inventory.SetConfirmation(active);
        Buttons.SetConfirmation(active);
    }

    /// <summary>
    /// Slots and inventory change in each case. With hasFullDescription the method ends early, so
    /// stats and film button stay, and hasShortDescription is not looked at. For (false, true) the
    /// description turns short, then the stats are emptied and the film button hidden. For (false,
    /// false) the same happens, but the description keeps its form.
    /// </summary>
    public void ChangeContent(bool hasFullDescription, bool hasShortDescription)
    {
        _slots.ChangeContent();
        _inventory.ChangeContent();
        if (hasFullDescription)
        {
            _tharnDescription.SetFullDescription();
            return;
        }

        if (hasShortDescription) _tharnDescription.SetShortDescription();
        TharnStats.SetEmpty();
        PromoVideoView.Hide();
    }

    public void ShowTharnProfileTutorialFlag(TutorialFlag currentFlag, ContentId? tharn)
    {
        _slots.ShowTharnProfileTutorialFlag(currentFlag, tharn);
        _inventory.ShowTharnProfileTutorialFlag(currentFlag);
        _buttons.ShowTharnProfileTutorialFlag(currentFlag);
        _tharnDescription.ShowTharnProfileTutorialFlag(currentFlag);
    }

    public void ShowAbilityProfileTutorialFlag(TutorialFlag currentFlag, ContentId? tharn, ContentId? equipment)
    {
        _slots.ShowAbilityProfileTutorialFlag(currentFlag, tharn, equipment);
        Point(currentFlag, TutorialFlagType.AbilityPurchase, TutorialFlagType.CraftAbility);
        _abilityDescription.ActionPanel.ShowTutorialFlag(currentFlag);
    }

    public void ShowWeaponProfileTutorialFlag(TutorialFlag currentFlag)
    {
        Point(currentFlag, TutorialFlagType.WeaponDetailPurchase, TutorialFlagType.CraftDetail);
        _weaponDescription.ActionPanel.ShowTutorialFlag(currentFlag);
    }

    /// <summary>
    /// Does not go through Point, because here only the inventory is given a type and the buttons
    /// get the flag alone. Armor has no craft flag, which is also why its panel is made with null
    /// for it.
    /// </summary>
    public void ShowArmorProfileTutorialFlag(TutorialFlag currentFlag)
    {
        _inventory.ShowEquipmentTutorialFlag(currentFlag, TutorialFlagType.ArmorDetailPurchase);
        _buttons.ShowEquipmentTutorialFlag(currentFlag);
        _armorDescription.ActionPanel.ShowTutorialFlag(currentFlag);
    }

    public void HideAllTutorialFlags()
    {
        _slots.HideAllTutorialFlags();
        _inventory.HideAllTutorialFlags();
        _buttons.HideAllTutorialFlags();
        _tharnDescription.HideAllTutorialFlags();
        _abilityDescription.ActionPanel.HideTutorialFlags();
    }

    /// <summary>
    /// May run before the widget exists, when the fields are still null; hence the null checks.
    /// </summary>
    public override void Clear()
    {
        _slots?.Clear();
        _inventory?.Clear();
        _tharnDescription?.Clear();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Slots.SetMode(SlotsWidgetMode.Scroll, isFromLobby: true);
        _slots = new ProfileSlotsView(
            Widget.Slots, new InventorySlotPanel(MakeCells(), tharnDb, _notifications, Message), Widget.Inventory);
        _inventory = new ProfileInventoryView(Widget.Inventory, new InventoryPanel(MakeCells(), tharnDb, _notifications), tharnDb);
        TharnStats = new TharnStatsView(Widget.TharnStats, tharnDb, Message);
        _buttons = new ProfileButtonsView(Widget.ProfileButtons, Message, tharnDb, _notifications);
        // One set of parts serves the creature's panel and the three item panels, so they share a
        // single currency converter and a single black market popup.
        var parts = new ActionPanelParts(Widget.CurrencyConverter, Widget.ToBlackMarketPopup, tharnDb, _notifications);
        _tharnDescription = new TharnDescriptionView(
            Widget.TharnDescription, new TharnEquipmentPanel(MakeCells(), _notifications, Message, Widget.TharnDescription.TharnInventory),
            new TharnActionPanelView(Widget.TharnDescription.ActionPanel, parts), tharnDb);
        // Ability, weapon and armor descriptions all stand on the same CommonItemDescription
        // widget, and their panels on its one ActionPanel. What sets the panels apart is the item
        // type and the tutorial flags each is given.
        _abilityDescription = new AbilityDescriptionView(
            Widget.CommonItemDescription,
            MakePanel<AbilityViewModel>(parts, TutorialFlagType.AbilityPurchase, TutorialFlagType.CraftAbility), tharnDb);
        _weaponDescription = new WeaponDetailDescriptionView(
            Widget.CommonItemDescription,
            MakePanel<WeaponDetailViewModel>(parts, TutorialFlagType.WeaponDetailPurchase, TutorialFlagType.CraftDetail), tharnDb);
        _armorDescription = new ArmorDetailDescriptionView(
            Widget.CommonItemDescription, MakePanel<ArmorDetailViewModel>(parts, TutorialFlagType.ArmorDetailPurchase, null), tharnDb);
        TharnFullInfoView = new TharnFullInfoView(Widget.TharnFullInfo, tharnDb);
        SwipeView = new SwipeView(Widget.Swipe);
        PromoVideoView = new PromoVideoView(Widget.PromoVideoButtons);
    }

    /// <summary>
    /// Each call makes new cells, so slots, inventory and creature equipment each hold their own,
    /// over the same pool manager.
    /// </summary>
    private ProfileCells MakeCells() => new(UIPoolManager!, tharnDb);

    private EquipmentActionPanelView<T> MakePanel<T>(ActionPanelParts parts, TutorialFlagType purchase, TutorialFlagType? craft)
        where T : EquipmentContentViewModel => new(Widget.CommonItemDescription.ActionPanel, parts, purchase, craft);

    /// <summary>
    /// Gives the inventory and the buttons the same flag types, so that a purchase and a craft flag
    /// reach both.
    /// </summary>
    private void Point(TutorialFlag flag, params ReadOnlySpan<TutorialFlagType> types)
    {
        _inventory.ShowEquipmentTutorialFlag(flag, types);
        _buttons.ShowEquipmentTutorialFlag(flag, types);
    }
}
