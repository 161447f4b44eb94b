using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>The one place that tooltips of all lobby screens appear in: fill a panel, then show it beside an item.</summary>
[LiesAbove(PopupPriority.Tooltip)]
public interface ICommonTooltipPopup : IExtendedWindow
{
    ItemTooltipWidget ItemTooltip { get; }

    SmallTooltipWidget SmallTooltip { get; }

    PremiumTooltipWidget PremiumTooltip { get; }

    BattlePassTooltipWidget BattlePassTooltip { get; }

    ShardTooltipWidget ShardTooltip { get; }

    void ShowItemTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings);

    void ShowSmallTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings);

    void ShowPremiumTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings);

    void ShowBattlePassTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings);

    void ShowShardTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings);
}
