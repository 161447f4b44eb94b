using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Offers videos for rewards.</summary>
public interface ICinemaPopup : IExtendedWindow
{
    UIMessage ShowVideoAd { get; }

    UIMessage Close { get; }

    void SetView(bool showTimer, int adsAvailable, IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup);

    void UpdateTimer(TimeSpan timeRemain);
}

/// <inheritdoc cref="ICinemaPopup"/>
public sealed class CinemaPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BasePopup<CinemaPopupWidget>(prefabsProvider, uiRootProvider, "cinemapopup.prefab", true, uiPoolManager), ICinemaPopup
{
    private readonly List<RewardItemContainerWidget> _cells = [];

    public UIMessage ShowVideoAd { get; } = new();

    public void SetView(bool showTimer, int adsAvailable, IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup)
    {
        Clear();
        Widget.Timer.SceneObject.Active = showTimer;
        Widget.AvailableVideosCount.Localize(LocalizationKeys.CinemaAvailableVideosCount, adsAvailable);
        (Widget.ShowAdButton.Interactable, Widget.Rewards.Alpha) = (adsAvailable > 0, adsAvailable > 0 ? 1 : 0.5f);
        foreach (var reward in rewards)
        {
            var cell = UIPoolManager!.Get<RewardItemContainerWidget>(UiPoolManager.RewardItemContainer, Widget.Rewards.Transform, true);
            cell.SetView(UIPoolManager, tharnDb, reward, tooltipPopup, Widget.TooltipOrientationSettings, isSmall: false);
            _cells.Add(cell);
        }
    }

    public void UpdateTimer(TimeSpan timeRemain) => Widget.Timer.Show(timeRemain);

    public override void Clear()
    {
        foreach (var cell in _cells) UIPoolManager!.ReturnToPool(cell);
        _cells.Clear();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.ShowAdButton.Clicked.AddListener(ShowVideoAd.Set);
    }
}

/// <summary>The parts of <see cref="CinemaPopup"/>.</summary>
public sealed class CinemaPopupWidget : Component
{
    public Text AvailableVideosCount = null!;
    public TimerWidget Timer = null!;
    public Button ShowAdButton = null!;
    public Button CloseButton = null!;
    public CanvasGroup Rewards = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
}
