using Client.Screens;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Rewards beside one another below a parent. It keeps its pooled cells until it is filled again or cleared.</summary>
public sealed class RewardRow(Transform parent)
{
    private readonly List<RewardItemContainerWidget> _cells = [];
    private IUiPoolManager? _pools;

    public IReadOnlyList<RewardItemContainerWidget> Cells => _cells;

    /// <param name="tapped">A cell was pressed, beside its tooltip.</param>
    /// <param name="isSmall">Without amounts.</param>
    public void Show(
        IUiPoolManager pools, ITharnDb tharnDb, IEnumerable<BaseRewardContent> rewards, ICommonTooltipPopup? tooltipPopup,
        WindowTooltipOrientationSettings? orientation, bool isCollected = false, Action? tapped = null, bool isSmall = false)
    {
        Clear();
        _pools = pools;
        foreach (var reward in rewards)
        {
            var cell = pools.Get<RewardItemContainerWidget>(UiPoolManager.RewardItemContainer, parent, true);
            cell.SetView(pools, tharnDb, reward, tooltipPopup, orientation, isSmall);
            cell.SetCollected(isCollected && reward is not TharnRewardContent { IsOnlyForSale: true });
            if (tapped is not null) cell.Button.Clicked.AddListener(tapped);
            _cells.Add(cell);
        }
    }

    public void Clear()
    {
        foreach (var cell in _cells) _pools!.ReturnToPool(cell);
        _cells.Clear();
    }
}
