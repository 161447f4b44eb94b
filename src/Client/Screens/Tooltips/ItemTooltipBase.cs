using System.Numerics;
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
        ContainerRect.Pivot = itemRect.Pivot;
        Cover(itemRect);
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
        Cover(_itemRect);
        if (_side is null) return;
        PointedPanel.StayInside(
            TooltipRect, (RectTransform)_triangles.Objects[(int)_orientation].Transform, _side.Pivot,
            axis: _orientation is ItemTooltipOrientation.Left or ItemTooltipOrientation.Right ? 1 : 0);
    }

    /// <summary>As large as the item is seen: a reward that comes alone is enlarged.</summary>
    private void Cover(RectTransform item)
    {
        var scale = item.WorldScale / ContainerRect.WorldScale;
        (ContainerRect.Size, ContainerRect.Position) = (item.Size * new Vector2(scale.X, scale.Y), item.Position);
    }

    private void OnHide() => Hide?.Invoke();
}
