using Engine;

namespace Client.Tools;

/// <summary>An element that holds others and can be as large as its menu leaves room.</summary>
public abstract class DLayout<T>(SceneObject template, SceneObject parent) : DElement(template, parent) where T : DLayout<T>
{
    /// <summary>What <see cref="SetSize(float, float)"/> means.</summary>
    protected virtual RectTransform Area => Self.Rect!;

    public T SetSize(float width, float height)
    {
        SetSize(Area, width, height);
        return (T)this;
    }

    public T Content(Action<T>? builder)
    {
        builder?.Invoke((T)this);
        return (T)this;
    }

    /// <summary>Follows the menu's size.</summary>
    /// <param name="menu">The window that it is in.</param>
    /// <param name="width">Is left for what stands beside it.</param>
    /// <param name="height">Is left for what stands above and below.</param>
    public T AlignWith(DMenu menu, int width, int height)
    {
        menu.OnResize(Align);
        Align(menu.Width, menu.Height);
        return (T)this;

        void Align(int menuWidth, int menuHeight)
        {
            if (!Self.IsDestroyed) SetSize(menuWidth - width, menuHeight - height);
        }
    }
}

/// <summary>Elements below one another that scroll.</summary>
public sealed class DList(SceneObject parent) : DLayout<DList>(Prefabs.scrollViewPrefab, parent)
{
    private SceneObject? _root;

    public override SceneObject Root => _root ??= GetChild("Content");
}

public sealed class DHorizontal(SceneObject parent) : DLayout<DHorizontal>(Prefabs.horizontalLayoutPrefab, parent);

public sealed class DVertical(SceneObject parent) : DLayout<DVertical>(Prefabs.verticalLayoutPrefab, parent);

public sealed class DGrid(SceneObject parent) : DLayout<DGrid>(Prefabs.gridLayoutPrefab, parent)
{
    protected override RectTransform Area => GetChild("Root").Rect!;

    public DGrid SetElementSize(float width, float height)
    {
        Self.GetComponent<GridLayout>()!.CellSize = new(width, height);
        return this;
    }
}
