/*
 * Shows one tooltip at a time out of a shared container, in a window of its own. Each public Show
 * method picks its panel and the matching orientation settings, then goes through the private
 * Show, which closes the former panel, places the new one and opens the window. _shown holds the
 * current panel and is null while there is none. The window's Hide serves both the panels that
 * close by themselves and WindowActionsStack.
 */
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <inheritdoc cref="ICommonTooltipPopup"/>
public sealed class CommonTooltipPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<CommonTooltipsContainerWidget>(prefabsProvider, uiRootProvider, "commontooltipscontainer.prefab", true),
        ICommonTooltipPopup
{
    private ItemTooltipBase? _shown;

    public ItemTooltipWidget ItemTooltip => Widget.ItemTooltip;

    public SmallTooltipWidget SmallTooltip => Widget.SmallTooltip;

    public PremiumTooltipWidget PremiumTooltip => Widget.PremiumTooltip;

    public BattlePassTooltipWidget BattlePassTooltip => Widget.BattlePassTooltip;

    public ShardTooltipWidget ShardTooltip => Widget.ShardTooltip;

    public void ShowItemTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings) =>
        Show(ItemTooltip, rectTransform, orientationSettings.ItemTooltipOrientationSettings);

    public void ShowSmallTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings) =>
        Show(SmallTooltip, rectTransform, orientationSettings.SmallTooltipOrientationSettings);

    public void ShowPremiumTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings) =>
        Show(PremiumTooltip, rectTransform, orientationSettings.PremiumTooltipOrientationSettings);

    public void ShowBattlePassTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings) =>
        Show(BattlePassTooltip, rectTransform, orientationSettings.BattlePassTooltipOrientationSettings);

    public void ShowShardTooltip(RectTransform rectTransform, WindowTooltipOrientationSettings orientationSettings) =>
        Show(ShardTooltip, rectTransform, orientationSettings.ShardTooltipOrientationSettings);

    /// <summary>Only with something to tell: else it would cover the screen unseen when all screens are shown again.</summary>
    public override void Show()
    {
        if (_shown is null) return;
        base.Show();
        WindowActionsStack.AddAction(Hide);
    }

    protected override void OnWidgetInstantiate()
    {
        // Init subscribes to the popup on each panel with +=, so it belongs here and not in Show:
        // repeated for every item, it would make one closing call Hide several times.
        foreach (var tooltip in Widget.GetComponentsInChildren<ItemTooltipBase>(true))
        {
            tooltip.Init();
            tooltip.Hide = Hide;
        }
    }

    protected override void DeactivateScreen()
    {
        // Takes back what Show added, so the stack keeps no action for a closed tooltip.
        WindowActionsStack.Remove(Hide);
        // Kept in a local because _shown is cleared before the panel is switched off. With nothing
        // shown it is null and the panel step is skipped.
        var told = _shown;
        _shown = null;
        // Else it would come back together with the next one.
        told?.TooltipRect.SceneObject.Active = false;
        base.DeactivateScreen();
    }

    private void Show(ItemTooltipBase tooltip, RectTransform item, TooltipOrientationSettings? settings)
    {
        // The order matters: this clears _shown, so it must run before the new panel is stored,
        // and the parameterless Show returns at once unless _shown is set.
        DeactivateScreen();
        _shown = tooltip;
        tooltip.Show(item, settings);
        Show();
    }
}
