using Engine;

namespace Client.View;

/// <summary>The canvas and the roots of windows, for a hub of common templates that names none.</summary>
internal static class PlainRoots
{
    public static SceneObject MakeUiRoot()
    {
        var root = new SceneObject("UiRoot");
        root.AddComponent<RectTransform>();
        var canvas = root.AddComponent<Canvas>();
        (canvas.FitsWhole, canvas.Order) = (true, 10);
        return root;
    }

    public static SceneObject MakeScreenParent(Transform parent)
    {
        var root = new SceneObject("ScreenParent", parent);
        root.AddComponent<RectTransform>();
        root.Rect!.Stretch();
        root.AddComponent<InputArea>();
        return root;
    }
}
