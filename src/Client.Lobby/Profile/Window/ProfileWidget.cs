using Client.Screens;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="ProfileWindow"/>.</summary>
public sealed class ProfileWidget : Component
{
    public SlotsWidget Slots = null!;
    public InventoryWidget Inventory = null!;
    public TharnStatsWidget TharnStats = null!;
    public ProfileButtonsWidget ProfileButtons = null!;
    public ProfileMessageWidget ProfileMessage = null!;
    public ProfileTharnDescriptionWidget TharnDescription = null!;
    public CommonItemDescriptionWidget CommonItemDescription = null!;
    public TharnFullInfoWidget TharnFullInfo = null!;
    public SwipeProfileWidget Swipe = null!;
    public CurrencyConverterWidget CurrencyConverter = null!;
    public ToBlackMarketWidget ToBlackMarketPopup = null!;

    /// <summary>Today's window has none.</summary>
    public ExpVideoAdWidget? ExpVideoAd;

    /// <summary>They play the creature's film: one beside it, one in its story.</summary>
    public PromoVideoButtonWidget[] PromoVideoButtons = [];
}

/// <summary>On what plays a creature's film; <see cref="PromoVideoView"/> shows it where there is one.</summary>
public sealed class PromoVideoButtonWidget : Component
{
    public Button Play = null!;
}
