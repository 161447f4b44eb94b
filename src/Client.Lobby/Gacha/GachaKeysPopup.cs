using Client.Content;
using Client.Kit;
using Client.Purchases;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Sells keys for real money.</summary>
public interface IGachaKeysPopup : IExtendedWindow
{
    UIMessage<BankProductData> Purchase { get; }

    UIMessage Close { get; }

    /// <param name="cheapestPrice">Of a container, in keys.</param>
    void InitializeProducts(IReadOnlyList<BankProductData> bankProductsData, int cheapestPrice);

    void SetKeysCurrency(int keys);
}

/// <inheritdoc cref="IGachaKeysPopup"/>
public sealed class GachaKeysPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, StoreDb storeDb)
    : BasePopup<GachaKeysPopupWidget>(prefabsProvider, uiRootProvider, "gachakeyspopup.prefab", true, null, "gachakeyproduct.prefab"),
    IGachaKeysPopup
{
    private readonly ScriptableStoreDb _storeDb = new(storeDb);
    private CardList<GachaKeyProductWidget> _products = null!;

    public UIMessage<BankProductData> Purchase { get; } = new();

    public void InitializeProducts(IReadOnlyList<BankProductData> bankProductsData, int cheapestPrice) => _products.Show(
        bankProductsData.Where(product => _storeDb.GetBankGachaKeysSettings(product.DbId) is not null),
        (card, product) =>
            card.Initialize(product, _storeDb.GetBankGachaKeysSettings(product.DbId)!, cheapestPrice, () => Purchase.Set(product)));

    public void SetKeysCurrency(int keys) => Widget.Keys.Show(TharnCurrency.GachaKey, keys);

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
        _products = new CardList<GachaKeyProductWidget>(GetResourceById("gachakeyproduct.prefab")!.GetComponent<GachaKeyProductWidget>()!,
            Widget.KeyProducts);
    }
}

/// <summary>The parts of <see cref="GachaKeysPopup"/>.</summary>
public sealed class GachaKeysPopupWidget : Component
{
    public Transform KeyProducts = null!;
    public AmountWidget Keys = null!;
    public Button CloseButton = null!;
    public Button CloseBack = null!;
}

/// <summary>Some keys and their price.</summary>
public sealed class GachaKeyProductWidget : Component
{
    [Authored]
    private Image _image = null!;

    [Authored]
    private Text _keysAmount = null!;

    [Authored]
    private Text _openContainerHint = null!;

    [Authored]
    private PriceButton _buyButton = null!;

    public void Initialize(BankProductData data, BankGachaKeysSettings settings, int cheapestPrice, Action buy)
    {
        _image.Sprite = settings.MainIcon;
        _keysAmount.WriteAmount(data.FullAmount);
        _openContainerHint.Localize(LocalizationKeys.GachaShopOpenHints2, cheapestPrice == 0 ? 0 : data.FullAmount / cheapestPrice);
        _buyButton.ShowMoney(data.PriceString, look: PopupButtonColor.Blue);
        _buyButton.Does(buy);
    }
}
