using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;

namespace Client.Kit;

/// <summary>An amount behind the sign of its currency: a balance, a price, a reward.</summary>
public sealed class AmountWidget : Component
{
    /// <summary>For amounts that never change their currency: "soft", "hard" or "gacha_key".</summary>
    [Authored]
    private string _currency = "";

    [Authored]
    private SignStyleComponent _icon = null!;

    public Text Number = null!;

    public void Show(Currency currency, int amount)
    {
        _icon.ApplyStyle(currency.Name);
        Number.WriteAmount(amount);
    }

    protected override void OnCreated()
    {
        if (_currency.Length > 0) _icon.ApplyStyle(_currency);
    }
}
