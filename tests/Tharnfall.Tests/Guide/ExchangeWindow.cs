using Client.Kit;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Sells scutes for amber.</summary>
public interface IExchangeWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage<Rate> Buy { get; }

    void SetRates(IEnumerable<Rate> rates);
}

/// <summary>So many scutes for so much amber.</summary>
public sealed record Rate(int Scutes, int Price, bool CanPay);

/// <inheritdoc cref="IExchangeWindow"/>
public sealed class ExchangeWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<ExchangeWidget>(prefabsProvider, uiRootProvider, "exchange.prefab", true, null, "rate.prefab"), IExchangeWindow
{
    private CardList<RateWidget> _cards = null!;

    public UIMessage<Rate> Buy { get; } = new();

    public void SetRates(IEnumerable<Rate> rates) => _cards.Show(rates, (card, rate) => card.Show(rate, () => Buy.Set(rate)));

    protected override void OnWidgetInstantiate()
    {
        Widget.Close.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Veil);
        _cards = new CardList<RateWidget>(GetResourceById("rate.prefab")!.GetComponent<RateWidget>()!, Widget.Cards);
    }
}

/// <summary>The parts of <see cref="ExchangeWindow"/>.</summary>
public sealed class ExchangeWidget : Component
{
    public Transform Cards = null!;
    public Button Close = null!;
    public Button Veil = null!;
}
