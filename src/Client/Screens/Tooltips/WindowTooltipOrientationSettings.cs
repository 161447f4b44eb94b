using System.Numerics;
using Engine;

namespace Client.Screens;

/// <summary>Which side of an item its tooltip stands on, for each kind of tooltip of a screen.</summary>
public sealed class WindowTooltipOrientationSettings : Asset
{
    public TooltipOrientationSettings? ItemTooltipOrientationSettings;
    public TooltipOrientationSettings? SmallTooltipOrientationSettings;
    public TooltipOrientationSettings? PremiumTooltipOrientationSettings;
    public TooltipOrientationSettings? BattlePassTooltipOrientationSettings;
    public TooltipOrientationSettings? ShardTooltipOrientationSettings;
}

/// <summary>The part of the screen that an item lies in; its tooltip opens towards the middle.</summary>
public enum ItemTooltipOrientation
{
    Left = 0,
    Right = 1,
    Bottom = 2,
    Top = 3,
}

/// <summary>Where the panel stands, relative to the item, for one orientation.</summary>
public sealed class ItemTooltipOrientationSettings
{
    public Vector2 AnchorMin;
    public Vector2 AnchorMax;
    public Vector2 AnchorPosition;
    public Vector2 Pivot;
    public ItemTooltipOrientation Orientation;
}

/// <summary>How one kind of tooltip is placed.</summary>
public sealed class TooltipOrientationSettings : Asset
{
    public List<ItemTooltipOrientationSettings> OrientationSettings = [];

    /// <summary>Share of the screen's height.</summary>
    public float BottomRatio;

    /// <summary>Share of the screen's height.</summary>
    public float TopRatio;
}
