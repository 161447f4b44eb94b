using Client.Texts;
using Engine;

namespace Client.Lobby;

/// <summary>Offers to pay what is lacking of one currency in another.</summary>
public sealed class CurrencyConverterWidget : Component
{
    [Authored]
    private Text _exchangeTooltipPrice = null!;

    [Authored]
    private Text _exchangeTooltipConvertedPrice = null!;

    public Button Convert = null!;

    /// <summary>Only a price that can be paid so has something to show.</summary>
    public void ShowConversionPopup(PriceData price)
    {
        SceneObject.Active = price.PriceConversion is not null;
        if (price.PriceConversion is not { } conversion) return;
        _exchangeTooltipPrice.Localize("common.notenough.2", NumericFormatExtension.Format(price.MissingFunds));
        _exchangeTooltipConvertedPrice.WriteAmount(conversion.SubstitutePrice);
    }

    public void HidePopup() => SceneObject.Active = false;
}

/// <summary>Tells whoever has too few strands where there are more.</summary>
public sealed class ToBlackMarketWidget : Component
{
    public Button AcceptButton = null!;

    public void Show() => SceneObject.Active = true;

    public void HidePopup() => SceneObject.Active = false;
}
