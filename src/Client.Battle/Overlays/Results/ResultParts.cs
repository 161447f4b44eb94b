using Engine;

namespace Client.Battle;

/// <summary>What the widgets of the results all do with their parts.</summary>
internal static class ResultParts
{
    /// <summary>An amount that is not there takes no room.</summary>
    public static void ShowAmount(this Text text, int amount) => (text.Value, text.SceneObject.Active) = (amount.ToString(), amount > 0);

    /// <summary>Tooltips close by themselves.</summary>
    public static void Opens(this Button button, SceneObject tooltip) => button.Clicked.AddListener(() => tooltip.Active = true);

    public static T CopyTo<T>(this T template, Transform? parent) where T : Component
    {
        var copy = template.SceneObject.Instantiate(parent);
        copy.Active = true;
        return copy.GetComponent<T>()!;
    }

    public static void DestroyChildren(this Transform parent)
    {
        while (parent.Children.Length > 0) parent.Children[^1].SceneObject.DestroyNow();
    }
}
