using Engine;
using Tharn.Content;

namespace Client.View;

/// <summary>A screen that has no class of its own and is known by the name of its template.</summary>
public interface IWindowView : IWindow, ILayerSettableWindow, IDisposable
{
    string WindowName { get; }
}

/// <inheritdoc cref="IWindowView"/>
public sealed class WindowView(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, string windowName, bool blockRaycast)
    : BaseWindow<RectTransform>(prefabsProvider, uiRootProvider, windowName, blockRaycast), IWindowView
{
    public string WindowName { get; } = windowName;

    protected override void OnWidgetInstantiate() => ScreenParent.Name = Widget.SceneObject.Name;
}
