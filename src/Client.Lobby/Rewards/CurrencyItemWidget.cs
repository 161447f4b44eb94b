using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;

namespace Client.Lobby;

/// <summary>An amount of a currency as a reward.</summary>
public sealed class CurrencyItemWidget : PoolObject
{
    /// <summary>By the currency's name.</summary>
    [Authored]
    private SpriteStyleComponent _currencyStyle = null!;

    [Authored]
    private ColorStyleComponent _currencyColor = null!;

    [Authored]
    private Text _amount = null!;

    public void SetValue(int amount)
    {
        _amount.ShowNothing();
        _amount.WriteAmount(amount);
    }

    public void SetValue(int from, int to)
    {
        if (from == to) SetValue(from);
        else _amount.Localize(LocalizationKeys.TharnShardRange, from, to);
    }

    /// <param name="amountSize">Of its letters.</param>
    public void SetWidgetSize(Currency currency, bool isSmall, float amountSize)
    {
        _amount.FontSize = amountSize;
        _currencyStyle.ApplyStyle(currency.ToString());
        _currencyColor.ApplyStyle(currency.ToString());
        _amount.SceneObject.Active = !isSmall;
    }
}
