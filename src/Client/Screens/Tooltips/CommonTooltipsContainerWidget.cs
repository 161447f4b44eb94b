/*
 * Holds references only, from which CommonTooltipPopup picks the panel to fill and show; they must
 * be set before it reads them.
 */
using Engine;

namespace Client.Screens;

/// <summary>One panel of each kind of tooltip.</summary>
public sealed class CommonTooltipsContainerWidget : Component
{
    public ItemTooltipWidget ItemTooltip = null!;
    public SmallTooltipWidget SmallTooltip = null!;
    public PremiumTooltipWidget PremiumTooltip = null!;
    public BattlePassTooltipWidget BattlePassTooltip = null!;
    public ShardTooltipWidget ShardTooltip = null!;
}
