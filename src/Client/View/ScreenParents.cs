using Engine;

namespace Client.View;

/// <summary>The roots of windows where the hub of common templates names none, as in tests.</summary>
internal static class ScreenParents
{
    public static SceneObject Make(Transform parent)
    {
        var root = new SceneObject("ScreenParent", parent);
        root.AddComponent<RectTransform>();
        root.Rect!.Stretch();
        root.AddComponent<InputArea>();
        return root;
    }
}
