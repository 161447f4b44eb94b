using Engine;
using Tharn.Content;

namespace Client.View;

/// <summary>Makes the canvas of the client from the hub's template.</summary>
public sealed class UiRootProvider : IUiRootProvider
{
    private const int TouchLayer = 2000;

    /// <param name="editorMode">The canvas ends with its scene.</param>
    public UiRootProvider(IPrefabsProvider prefabsProvider, bool editorMode)
    {
        var instance = prefabsProvider.CommonPrefabHub?.UiRoot?.Instantiate() ?? PlainRoots.MakeUiRoot();
        var canvas = instance.GetComponentInChildren<Canvas>(true) ?? throw new InvalidOperationException($"\"{instance.Name}\" has no canvas.");
        UiRoot = canvas.SceneObject;
        UiCamera = instance.GetComponentInChildren<Camera>(true);
        ScaleFactor = canvas.ScaleFactor;
        TouchIndicationWidget = instance.GetComponentInChildren<ITouchIndication>(true);
        if (TouchIndicationWidget is not null)
        {
            TouchIndicationWidget.Transform.SiblingIndex = TouchLayer;
            TouchIndicationWidget.Init(ScaleFactor);
        }

        if (!editorMode) instance.KeepAcrossScenes();
    }

    public SceneObject UiRoot { get; }

    public Camera? UiCamera { get; }

    public ITouchIndication? TouchIndicationWidget { get; }

    public float ScaleFactor { get; }
}
