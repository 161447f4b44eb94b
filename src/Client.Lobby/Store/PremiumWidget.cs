using Client.Kit;
using Client.Purchases;
using Client.Texts;
using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Premium: what it brings, how long it lasts still, and the spans of it that are sold.</summary>
public sealed class PremiumWidget : Component
{
    /// <summary>While there is none.</summary>
    [Authored]
    private SceneObject _activeText = null!;

    [Authored]
    private TimerWidget _timer = null!;

    [Authored]
    private Text _premiumBonusKeys = null!;

    [Authored]
    private Text _premiumBonusSoft = null!;

    [Authored]
    private PremiumButton[] _buttons = [];

    public void Init(bool isActive, PremiumConfig config)
    {
        (_activeText.Active, _timer.SceneObject.Active) = (!isActive, isActive);
        _premiumBonusKeys.SceneObject.Active = config is { BattleChestBonusEnabled: true, GachaKeyBonusSize: > 0 };
        _premiumBonusKeys.Localize(LocalizationKeys.PremiumBonusKeys, config.GachaKeyBonusSize);
        _premiumBonusSoft.Localize(LocalizationKeys.PremiumBonusSoft, NumericFormatExtension.ToPercent(config.PostcombatSoft));
    }

    /// <param name="isActive">What is bought adds to it.</param>
    public void ShowProducts(IReadOnlyList<PremiumProductData> products, bool isActive, Action<PremiumProductData> buy)
    {
        for (var index = 0; index < _buttons.Length; index++)
        {
            var button = _buttons[index];
            button.SceneObject.Active = index < products.Count;
            if (index >= products.Count) continue;
            var product = products[index];
            button.SetDuration(product.Duration, isActive);
            button.Price.Value = product.PriceString;
            button.Button.Does(() => buy(product));
        }
    }

    public void SetTimer(TimeSpan timeLeft) => _timer.Show(timeLeft);
}

/// <summary>One span of premium.</summary>
public sealed class PremiumButton : Component
{
    public Button Button = null!;
    public Text Price = null!;
    public Text Time = null!;

    public void SetDuration(TimeSpan duration, bool premiumIsActive)
    {
        var (key, count) = duration.Days > 0
            ? (LocalizationKeys.PremiumTimeDay, duration.Days)
            : (LocalizationKeys.PremiumTimeHour, duration.Hours);
        Time.Localize(key, premiumIsActive ? $"+{count}" : count.ToString(System.Globalization.CultureInfo.InvariantCulture));
    }
}
