using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Base of the panels that explain an item: they stand beside it, follow it, and close when something else is pressed.</summary>
public abstract class ItemTooltipBase : Component
{
    /// <summary>The panel. It carries what closes it.</summary>
    public RectTransform TooltipRect = null!;

    /// <summary>Lies over the item, so that the panel's anchors are the item's edges.</summary>
    public RectTransform ContainerRect = null!;

    /// <summary>The arrow, by <see cref="ItemTooltipOrientation"/>.</summary>
    [Authored]
    private StateStyleComponent _triangles = null!;

    private RectTransform? _itemRect;

    /// <summary>Called when the panel has closed by itself.</summary>
    public Action? Hide { get; set; }

    public void Init()
    {
        if (TooltipRect.GetComponent<AutoHidePopup>() is { } plain) plain.Hide += OnHide;
        if (TooltipRect.GetComponent<AutoHideMultiButtonPopup>() is { } withButtons) withButtons.Hide += OnHide;
    }

    public void Show(RectTransform itemRect, TooltipOrientationSettings? settings)
    {
        TooltipRect.SceneObject.Active = true;
        _itemRect = itemRect;
        ContainerRect.SetAsLastSibling();
        (ContainerRect.Pivot, ContainerRect.Size, ContainerRect.Position) = (itemRect.Pivot, itemRect.Size, itemRect.Position);
        if (settings is null) return;
        var (place, screen) = (itemRect.Position, Runtime.Screen.Size);
        var orientation = place.Y < settings.BottomRatio * screen.Y ? ItemTooltipOrientation.Bottom
            : place.Y > settings.TopRatio * screen.Y ? ItemTooltipOrientation.Top
            : place.X < screen.X / 2 ? ItemTooltipOrientation.Left
            : ItemTooltipOrientation.Right;
        _triangles.ApplyStyle((int)orientation);
        if (settings.OrientationSettings.FindLast(entry => entry.Orientation == orientation) is not { } side) return;
        (TooltipRect.AnchorMax, TooltipRect.AnchorMin) = (side.AnchorMax, side.AnchorMin);
        (TooltipRect.Pivot, TooltipRect.AnchoredPosition) = (side.Pivot, side.AnchorPosition);
    }

    protected override void OnUpdate()
    {
        if (TooltipRect.SceneObject.Active && _itemRect.IsAlive()) ContainerRect.Position = _itemRect.Position;
    }

    private void OnHide() => Hide?.Invoke();
}
