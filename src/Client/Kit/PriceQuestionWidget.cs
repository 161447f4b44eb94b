using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Nexarch.Domain.Model;

namespace Client.Kit;

/// <summary>
/// Asks whether the player wants a thing for its price. Who can't pay hears what is lacking, and the way to more of it. Use it with
/// pricequestion.prefab.
/// </summary>
public sealed class PriceQuestionWidget : Component
{
    public Text Header = null!;
    public Text Message = null!;
    public Button Cancel = null!;

    /// <summary>Beside the question; the same as Cancel.</summary>
    public Button Veil = null!;
    public TutorialFlagWidget Pointer = null!;

    /// <summary>The player pays.</summary>
    public AuthoredEvent Bought = new();

    /// <summary>The player wants more money first.</summary>
    public AuthoredEvent ToStore = new();

    [Authored]
    private UniversalButtonWidget _buy = null!;

    [Authored]
    private Text _price = null!;

    [Authored]
    private SpriteStyleComponent _sign = null!;

    [Authored]
    private ColorStyleComponent _signColor = null!;

    /// <summary>0 for who can pay.</summary>
    [Authored]
    private ColorStyleComponent _priceColor = null!;

    [Authored]
    private SceneObject _lack = null!;

    [Authored]
    private Text _lackText = null!;

    [Authored]
    private Button _toStore = null!;

    private int _missing;

    /// <param name="missing">What the player lacks of it; 0 for nothing.</param>
    public void ShowPrice(Currency currency, int price, int missing)
    {
        _missing = missing;
        _lack.Active = false;
        _buy.SetLook((int)(missing > 0 ? PopupButtonColor.Short : PopupButtonColor.Green));
        _price.WriteAmount(price);
        _sign.ApplyStyle(currency.Name);
        _signColor.ApplyStyle(missing > 0 ? currency.Name : "night");
        _priceColor.ApplyStyle(missing > 0 ? 1 : 0);
        if (currency.Name == "hard") _lackText.Localize(LocalizationKeys.CommonNotEnoughGold, NumericFormatExtension.Format(missing));
        else _lackText.Localize(LocalizationKeys.ProfileNotEnoughMoney, NumericFormatExtension.Format(missing));
    }

    protected override void OnCreated()
    {
        _buy.Clicked.AddListener(Press);
        _toStore.Clicked.AddListener(ToStore.Invoke);
    }

    private void Press()
    {
        if (_missing == 0) Bought.Invoke();
        else if (_lack.Active) ToStore.Invoke();
        else _lack.Active = true;
    }
}
