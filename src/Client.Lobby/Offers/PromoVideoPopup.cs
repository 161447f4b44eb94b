using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;
using VX.Video;

namespace Client.Lobby;

/// <summary>The frame around a playing video.</summary>
public interface IPromoVideoPopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <summary>Left, top, width and height in screen pixels, from the upper left corner.</summary>
    Vector4 GetVideoRect();
}

/// <inheritdoc cref="IPromoVideoPopup"/>
public sealed class PromoVideoPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<PromoVideoPopupWidget>(prefabsProvider, uiRootProvider, "watchpreviewpopup.prefab", true), IPromoVideoPopup
{
    public Vector4 GetVideoRect() => VideoPlugin.GetArea(Widget.VideoScreen);

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Veil);
    }
}

/// <summary>The parts of <see cref="PromoVideoPopup"/>.</summary>
public sealed class PromoVideoPopupWidget : Component
{
    public RectTransform VideoScreen = null!;
    public Button CloseButton = null!;

    /// <summary>Beside the popup.</summary>
    public Button Veil = null!;
}
