using Client.Kit;
using Engine;

namespace Client.Samples;

/// <summary>A popup with a list in it.</summary>
public sealed class KitPopupSample : ScreenSample
{
    public override void Show(SampleStage stage)
    {
        var widget = stage.OpenTemplate<KitPopupWidget>("kitpopup.prefab");
        widget.Close.Does(() => widget.SceneObject.Active = false);
        new CardList<PriceButton>(stage.LoadTemplate("pricebutton.prefab").GetComponent<PriceButton>()!, widget.Cards)
            .Show(Enumerable.Range(1, 12),
                static (price, number) => price.ShowMoney($"{number}.99 €", look: Screens.PopupButtonColor.Blue));
    }
}

/// <summary>The parts of <see cref="KitPopupSample"/>.</summary>
public sealed class KitPopupWidget : Component
{
    public Transform Cards = null!;
    public Button Close = null!;
}
