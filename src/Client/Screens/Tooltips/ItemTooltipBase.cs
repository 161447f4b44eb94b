using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Base of the panels that explain an item: they stand beside it, follow it, and close when something else is pressed.</summary>
public abstract class ItemTooltipBase : Component
{
    /// <summary>Between the panel and the window's edge.</summary>
    private const float Gap = 8;

    /// <summary>Of the panel's edge, at both ends: there it has no room for the arrow.</summary>
    private const float Corner = 0.1f;

    /// <summary>The panel. It carries what closes it.</summary>
    public RectTransform TooltipRect = null!;

    /// <summary>Lies over the item, so that the panel's anchors are the item's edges.</summary>
    public RectTransform ContainerRect = null!;

    /// <summary>The arrow, by <see cref="ItemTooltipOrientation"/>.</summary>
    [Authored]
    private StateStyleComponent _triangles = null!;

    private RectTransform? _itemRect;
    private ItemTooltipOrientation _orientation;
    private ItemTooltipOrientationSettings? _side;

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
        _orientation = place.Y < settings.BottomRatio * screen.Y ? ItemTooltipOrientation.Bottom
            : place.Y > settings.TopRatio * screen.Y ? ItemTooltipOrientation.Top
            : place.X < screen.X / 2 ? ItemTooltipOrientation.Left
            : ItemTooltipOrientation.Right;
        _triangles.ApplyStyle((int)_orientation);
        _side = settings.OrientationSettings.FindLast(entry => entry.Orientation == _orientation);
        if (_side is null) return;
        (TooltipRect.AnchorMax, TooltipRect.AnchorMin) = (_side.AnchorMax, _side.AnchorMin);
        (TooltipRect.Pivot, TooltipRect.AnchoredPosition) = (_side.Pivot, _side.AnchorPosition);
    }

    protected override void OnUpdate()
    {
        if (!TooltipRect.SceneObject.Active || !_itemRect.IsAlive()) return;
        ContainerRect.Position = _itemRect.Position;
        if (_side is not null) StayInside(_side.Pivot, _orientation is ItemTooltipOrientation.Left or ItemTooltipOrientation.Right ? 1 : 0);
    }

    /// <summary>Slides the panel along the item's edge until the window has all of it. The arrow stays with the item.</summary>
    /// <param name="pivot">Where the panel touches the item if there is room.</param>
    /// <param name="axis">0 for one above or below its item, 1 for one beside it.</param>
    private void StayInside(Vector2 pivot, int axis)
    {
        var (size, place) = (TooltipRect.Size[axis] * ContainerRect.WorldScale[axis], TooltipRect.Position[axis]);
        if (size <= 0) return;
        var (most, least) = ((place - Gap) / size, 1 - ((Runtime.Screen.Size[axis] - Gap - place) / size));
        pivot[axis] = Math.Max(least, Math.Min(most, pivot[axis]));
        TooltipRect.Pivot = pivot;
        var arrow = (RectTransform)_triangles.Objects[(int)_orientation].Transform;
        var anchor = arrow.AnchorMin;
        anchor[axis] = Math.Clamp(pivot[axis], Corner, 1 - Corner);
        (arrow.AnchorMin, arrow.AnchorMax) = (anchor, anchor);
    }

    private void OnHide() => Hide?.Invoke();
}
