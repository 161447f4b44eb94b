using Engine;

namespace Client.Screens;

/// <summary>Explains the season pass as a reward.</summary>
public sealed class BattlePassTooltipWidget : ItemTooltipBase
{
    /// <summary>How long it lasts; the caller writes it.</summary>
    public Text Timer = null!;
}
