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
public sealed class CinemaPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BasePopup<CinemaPopupWidget>(prefabsProvider, uiRootProvider, "cinemapopup.prefab", true, uiPoolManager), ICinemaPopup
{
    private RewardRow? _rewards;
    private bool _hasVideo;

    public UIMessage ShowVideoAd { get; } = new();

    public void SetView(bool showTimer, int adsAvailable, IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup)
    {
        Widget.Timer.SceneObject.Active = showTimer;
        Widget.AvailableVideosCount.Localize(LocalizationKeys.CinemaAvailableVideosCount, adsAvailable);
        _hasVideo = adsAvailable > 0;
        Widget.ShowAdButton.SetLook((int)(_hasVideo ? PopupButtonColor.Green : PopupButtonColor.Short));
        Widget.Rewards.Alpha = _hasVideo ? 1 : 0.5f;
        Widget.UnavailablePopup.Active = false;
        _rewards!.Show(UIPoolManager!, tharnDb, rewards, tooltipPopup, Widget.TooltipOrientationSettings);
        foreach (var cell in _rewards.Cells) cell.Glare.Active = _hasVideo;
    }

    public void UpdateTimer(TimeSpan timeRemain) => Widget.Timer.Show(timeRemain);

    public override void Clear() => _rewards?.Clear();

    protected override void OnWidgetInstantiate()
    {
        _rewards = new RewardRow(Widget.Rewards.Transform);
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
        Widget.ShowAdButton.Clicked.AddListener(() =>
        {
            if (_hasVideo) ShowVideoAd.Set();
            else Widget.UnavailablePopup.Active = true;
        });
    }
}

/// <summary>The parts of <see cref="CinemaPopup"/>.</summary>
public sealed class CinemaPopupWidget : Component
{
    public Text AvailableVideosCount = null!;
    public TimerWidget Timer = null!;
    public UniversalButtonWidget ShowAdButton = null!;

    /// <summary>Says that none is left, and goes by itself.</summary>
    public SceneObject UnavailablePopup = null!;
    public Button CloseButton = null!;
    public Button CloseBack = null!;
    public CanvasGroup Rewards = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
}
