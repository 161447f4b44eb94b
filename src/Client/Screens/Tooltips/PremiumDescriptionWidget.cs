using Client.Texts;
using Engine;

namespace Client.Screens;

/// <summary>One bonus of premium: its name and what it brings.</summary>
public sealed class PremiumDescriptionWidget : Component
{
    public Text Header = null!;
    public Text Text = null!;

    public void Set(string headerKey, string textKey, double amount)
    {
        Header.Localize(headerKey);
        Text.Localize(textKey, NumericFormatExtension.Format(amount));
    }
}
