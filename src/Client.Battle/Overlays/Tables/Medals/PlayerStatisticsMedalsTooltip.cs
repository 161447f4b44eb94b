using Client.Screens;

namespace Client.Battle;

/// <summary>Names a player's medals.</summary>
public sealed class PlayerStatisticsMedalsTooltip : AutoHidePopup
{
    /// <summary>The copies lie beside it.</summary>
    public StatsTooltipRow Element = null!;
}
