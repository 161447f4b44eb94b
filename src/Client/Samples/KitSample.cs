using Client.Kit;
using Engine;
using Tharn.Meta;

namespace Client.Samples;

/// <summary>Every part of the kit, in all its states.</summary>
public sealed class KitSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var widget = stage.OpenTemplate<KitWidget>("kitsheet.prefab");
        widget.Amber.Show(TharnCurrency.Hard, 1240);
        widget.Timer.Show(TimeSpan.FromMinutes(372));
        widget.Progress.Value = 0.4f;
        widget.Dot.Show(2);
        widget.Tabs.Tabs[0].Dot.Show(true);
        widget.Tabs.Select(1);
        var button = stage.LoadTemplate("pricebutton.prefab").GetComponent<PriceButton>()!;
        Action<PriceButton>[] states =
        [
            price => price.ShowPrice(TharnCurrency.Soft, 2400, true), price => price.ShowPrice(TharnCurrency.Hard, 1900, false),
            price => price.ShowMoney("9.99 €", "17.00 €"), price => price.ShowVideo(2, 5, true), price => price.ShowVideo(2, 5, false),
            price => price.ShowTimer(TimeSpan.FromSeconds(18760)), price => price.ShowWaiting(), price => price.ShowFree(),
            price =>
            {
                price.AsksTwice = true;
                price.ShowPrice(TharnCurrency.Hard, 900, true);
                price.Button.Click();
            },
        ];
        new CardList<PriceButton>(button, widget.Prices).Show(states, (price, show) => show(price));
        var tile = stage.LoadTemplate("iconsquare.prefab").GetComponent<Button>()!;
        new CardList<Button>(tile, widget.Cards).Show(Enumerable.Range(1, 30), static (_, _) => { });
    }
}

/// <summary>The parts of <see cref="KitSample"/>.</summary>
public sealed class KitWidget : Component
{
    public AmountWidget Amber = null!;
    public Transform Cards = null!;
    public NotificationDot Dot = null!;
    public Transform Prices = null!;
    public Slider Progress = null!;
    public TabBar Tabs = null!;
    public TimerWidget Timer = null!;
}
