using Engine;
using ReactiveBindings;
using Tharn.Content;

namespace Client.View;

/// <summary>
/// A screen that has no class of its own: its template's root carries a <see cref="ReactiveBindings.ViewModel"/>, and whoever opens it
/// writes and watches the properties of that.
/// </summary>
public interface IWindowView : IWindow, ILayerSettableWindow, IDisposable
{
    /// <summary>Not there before the window is ready.</summary>
    IViewModel? ViewModel { get; }

    /// <summary>The template's name.</summary>
    string WindowName { get; }
}

/// <inheritdoc cref="IWindowView"/>
public sealed class WindowView(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, string windowName, bool blockRaycast)
    : BaseWindow<RectTransform>(prefabsProvider, uiRootProvider, windowName, blockRaycast), IWindowView
{
    public IViewModel? ViewModel => IsReady ? Widget.GetComponent<ViewModel>() : null;

    public string WindowName { get; } = windowName;

    protected override void OnWidgetInstantiate() => ScreenParent.Name = Widget.SceneObject.Name;
}
