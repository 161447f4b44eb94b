using Client.Kit;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A card with one <see cref="Rate"/>.</summary>
public sealed class RateWidget : Component
{
    [Authored]
    private AmountWidget _scutes = null!;

    [Authored]
    private PriceButton _price = null!;

    public void Show(Rate rate, Action buy)
    {
        _scutes.Show(TharnCurrency.Soft, rate.Scutes);
        _price.ShowPrice(TharnCurrency.Hard, rate.Price, rate.CanPay);
        _price.Does(buy);
    }
}
