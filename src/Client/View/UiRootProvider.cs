using Engine;
using Tharn.Content;

namespace Client.View;

/// <summary>Makes the canvas of the client from the hub's template.</summary>
public sealed class UiRootProvider : IUiRootProvider
{
    private const int TouchLayer = 2000;

    private readonly Canvas _canvas;

    /// <param name="editorMode">The canvas ends with its scene.</param>
    public UiRootProvider(IPrefabsProvider prefabsProvider, bool editorMode)
    {
        var instance = prefabsProvider.CommonPrefabHub?.UiRoot?.Instantiate() ?? PlainRoots.MakeUiRoot();
        _canvas = instance.GetComponentInChildren<Canvas>(true)
            ?? throw new InvalidOperationException($"\"{instance.Name}\" has no canvas.");
        UiRoot = _canvas.SceneObject;
        UiCamera = instance.GetComponentInChildren<Camera>(true);
        TouchIndicationWidget = instance.GetComponentInChildren<ITouchIndication>(true);
        if (TouchIndicationWidget is not null) TouchIndicationWidget.Transform.SiblingIndex = TouchLayer;

        if (!editorMode) instance.KeepAcrossScenes();
    }

    public SceneObject UiRoot { get; }

    public Camera? UiCamera { get; }

    public ITouchIndication? TouchIndicationWidget { get; }

    /// <summary>It changes with the size of the window.</summary>
    public float ScaleFactor => _canvas.ScaleFactor;
}
