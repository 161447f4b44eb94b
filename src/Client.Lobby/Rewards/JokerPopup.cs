using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Offers a video to turn a joker into a reward.</summary>
public interface IJokerPopup : IExtendedWindow
{
    UIMessage ShowAd { get; }

    UIMessage Close { get; }
}

/// <inheritdoc cref="IJokerPopup"/>
public sealed class JokerPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<JokerPopupWidget>(prefabsProvider, uiRootProvider, "jokerpopup.prefab", true), IJokerPopup
{
    public UIMessage ShowAd { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.WatchAdButton.Clicked.AddListener(ShowAd.Set);
        Widget.JokerItem.Clicked.AddListener(ShowJokerTooltip);
    }

    private void ShowJokerTooltip() => Widget.Tooltip.Active = true;
}

/// <summary>The parts of <see cref="JokerPopup"/>.</summary>
public sealed class JokerPopupWidget : Component
{
    public Button CloseButton = null!;
    public Button WatchAdButton = null!;
    public Button JokerItem = null!;

    /// <summary>Says what a joker is, and goes by itself.</summary>
    public SceneObject Tooltip = null!;
}
