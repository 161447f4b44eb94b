using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>
/// Says what account levels are good for. For view states that ask the window factory for it; the profile itself opens the same template
/// as a view.
/// </summary>
public interface IPlayerProfileHintPopup : IExtendedWindow
{
    UIMessage Close { get; }
}

/// <inheritdoc cref="IPlayerProfileHintPopup"/>
public sealed class PlayerProfileHintPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<PlayerProfileHintWidget>(prefabsProvider, uiRootProvider, "playerprofilehintpopup.prefab", true), IPlayerProfileHintPopup
{
    protected override void OnWidgetInstantiate()
    {
        Widget.CloseInfoWindow.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBgInfoWindow);
    }
}

/// <summary>The parts of <see cref="PlayerProfileHintPopup"/>.</summary>
public sealed class PlayerProfileHintWidget : Component
{
    public Button CloseInfoWindow = null!;

    /// <summary>Beside the popup.</summary>
    public Button CloseBgInfoWindow = null!;
}
