using Client.Content;
using Client.Kit;
using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IBattlePassPurchasePopup"/>
public sealed class BattlePassPurchasePopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, BattlePassDb battlePassDb, ITharnDb tharnDb)
    : BasePopup<BattlePassPurchasePopupWidget>(prefabsProvider, uiRootProvider, "battlepasspopup.prefab", true), IBattlePassPurchasePopup
{
    public UIMessage Purchase { get; } = new();

    public void UpdateTimer(TimeSpan timer) => Widget.Timer.Show(timer);

    public void Init(string price) => Widget.Buy.ShowMoney(price);

    public void Init(Currency currency, int price, bool canPay) => Widget.Buy.ShowPrice(currency, price, canPay);

    public void SetSeasonHeader(int seasonDbId, int seasonNumber, bool hasJustBegun)
    {
        var name = battlePassDb.GetSeasonName(seasonDbId, seasonNumber);
        Widget.Header.Localize(hasJustBegun ? "battlepass.season.start.header" : "battlepass.offer.header", name);
        // That is told only once, and under a hand that still clicks rewards away.
        Widget.Veil.Interactable = !hasJustBegun;
    }

    public void InitTharnPhotos(int? leftTharnDbId, int? rightTharnDbId)
    {
        Show(Widget.LeftTharn, leftTharnDbId);
        Show(Widget.RightTharn, rightTharnDbId);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Veil);
        Widget.Buy.Does(Purchase.Set);
        Widget.Info.Clicked.AddListener(() => Widget.Tooltip.Active = true);
    }

    private void Show(Image image, int? tharnDbId)
    {
        image.Sprite = tharnDbId is { } id ? tharnDb.GetUi(id)?.TharnPhoto : null;
        image.SceneObject.Active = image.Sprite is not null;
    }
}

/// <summary>The parts of <see cref="BattlePassPurchasePopup"/>.</summary>
public sealed class BattlePassPurchasePopupWidget : Component
{
    public PriceButton Buy = null!;
    public Button Close = null!;

    /// <summary>Beside the popup.</summary>
    public Button Veil = null!;
    public Button Info = null!;

    /// <summary>Goes by itself.</summary>
    public SceneObject Tooltip = null!;
    public TimerWidget Timer = null!;
    public Text Header = null!;
    public Image LeftTharn = null!;
    public Image RightTharn = null!;
}
