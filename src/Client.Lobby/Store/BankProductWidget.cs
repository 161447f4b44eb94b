using Client.Kit;
using Client.Purchases;
using Client.Texts;
using Engine;

namespace Client.Lobby;

/// <summary>A pack of amber.</summary>
public sealed class BankProductWidget : Component
{
    public CanvasGroup Group = null!;

    /// <summary>Lights up as it arrives.</summary>
    public Image Highlight = null!;

    [Authored]
    private Image _image = null!;

    [Authored]
    private Text _amount = null!;

    /// <summary>Without the bonus.</summary>
    [Authored]
    private Text _strikedthroughAmount = null!;

    [Authored]
    private SceneObject _bonusMarker = null!;

    [Authored]
    private Text _bonusPercent = null!;

    [Authored]
    private Text _note = null!;

    [Authored]
    private PriceButton _buyButton = null!;

    public void Initialize(BankProductData data, Sprite? picture, Action buy)
    {
        _image.Sprite = picture;
        _amount.WriteAmount(data.FullAmount);
        var hasBonus = data is { HasBonus: true, BonusAmount: > 0 };
        (_strikedthroughAmount.SceneObject.Active, _bonusMarker.Active) = (hasBonus, hasBonus);
        _strikedthroughAmount.WriteAmount(data.Amount);
        if (hasBonus) _bonusPercent.Value = $"+{100 * data.BonusAmount / Math.Max(data.Amount, 1)}%";
        if (data.IsBestChoice || data.IsPopular) _note.Localize(data.IsBestChoice ? "store.best" : "store.popular");
        else _note.ShowNothing();
        _buyButton.ShowMoney(data.PriceString, look: Screens.PopupButtonColor.Blue);
        _buyButton.Does(buy);
    }
}
