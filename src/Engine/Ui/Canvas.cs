using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One graphic to draw: later ones lie over earlier ones.</summary>
/// <param name="Alpha">Of all groups above it.</param>
/// <param name="Clip">Left, bottom, right and top in screen pixels.</param>
/// <param name="Corners">Cut off as well.</param>
/// <param name="Blocks">The pointer can stop here.</param>
public readonly record struct DrawItem(Graphic Graphic, float Alpha, Vector4 Clip, ClipCorners Corners, bool Blocks);

/// <summary>The round corners of a <see cref="RectMask"/>, in screen pixels. With a radius of 0 there are none.</summary>
/// <param name="Bounds">Left, bottom, right and top.</param>
public readonly record struct ClipCorners(Vector4 Bounds, float Radius);

/// <summary>
/// The root of interface objects. It spans the window; world coordinates below it are screen pixels from the lower left corner.
/// </summary>
[Tracked]
public sealed class Canvas : Component
{
    /// <summary>Units by which marks and frames may stand out of a cell.</summary>
    private const float Overhang = 64;

    private readonly List<DrawItem> _items = new(1024);

    /// <summary>The window size for which the interface is made; others are scaled from it.</summary>
    public Vector2 ReferenceSize = new(1280, 720);

    /// <summary>0 scales by the width, 1 by the height, between them by both.</summary>
    public float MatchHeight = 1;

    /// <summary>Scales by the tighter side instead, so that the whole reference size stays in the window.</summary>
    public bool FitsWhole;

    /// <summary>Letters get no smaller than by this factor; the canvas then has less room than its reference size.</summary>
    public float SmallestScale;

    /// <summary>The least room for which screens are laid out; see <see cref="Squeeze"/>.</summary>
    public Vector2 SmallestSize;

    /// <summary>
    /// Letters that a screen has scaled down below this size, in units of the canvas, grow back to it where their text has the room.
    /// </summary>
    public float LegibleFontSize;

    /// <summary>Canvases with a higher order lie over the others.</summary>
    public int Order;

    /// <summary>Screen pixels for one unit of the canvas.</summary>
    public float ScaleFactor { get; private set; } = 1;

    /// <summary>For width and height: 0 with all the room of the reference size, 1 with that of the smallest.</summary>
    public Vector2 Tightness { get; private set; }

    /// <summary>What to draw, from back to front; fresh after each frame's layout.</summary>
    public ReadOnlySpan<DrawItem> Items => CollectionsMarshal.AsSpan(_items);

    /// <summary>A canvas below another one is drawn as a part of that.</summary>
    private bool IsNested => Transform.Parent?.SceneObject.GetComponentInParent<Canvas>(true) is not null;

    internal void FitScreen()
    {
        if (Rect is not { } rect || IsNested) return;
        var screen = Runtime.Screen.Size;
        var share = screen / Vector2.Max(ReferenceSize, Vector2.One);
        ScaleFactor = FitsWhole ? Math.Min(share.X, share.Y)
            : MathF.Pow(2, float.Lerp(MathF.Log2(share.X), MathF.Log2(share.Y), MatchHeight));
        ScaleFactor = Math.Max(ScaleFactor, SmallestScale);
        rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
        rect.Pivot = new Vector2(0.5f);
        rect.SizeDelta = screen / ScaleFactor;
        rect.LocalScale = new Vector3(ScaleFactor);
        rect.Position = new Vector3(screen / 2, 0);

        var lack = (ReferenceSize - rect.SizeDelta) / Vector2.Max(ReferenceSize - SmallestSize, Vector2.One);
        var tightness = Vector2.Clamp(lack, Vector2.Zero, Vector2.One);
        if (tightness == Tightness) return;
        Tightness = tightness;
        foreach (var squeeze in Runtime.Tracked<Squeeze>()) squeeze.Apply();
    }

    internal void Collect()
    {
        _items.Clear();
        if (Rect is { } rect && !IsNested)
            Collect(rect, new Walk(1, new Vector4(Vector2.Zero, Runtime.Screen.Width, Runtime.Screen.Height), default, true, false));
    }

    protected override void OnEnabled() => FitScreen();

    private void Collect(RectTransform rect, Walk walk)
    {
        var from = _items.Count;
        foreach (var component in rect.SceneObject.Components)
        {
            if (component.Class.Role == UiRole.None || !component.Enabled) continue;
            if (component is CanvasGroup group)
            {
                walk.Alpha = group.IgnoresParents ? group.Alpha : walk.Alpha * group.Alpha;
                walk.Blocks = group.BlocksInput && (group.IgnoresParents || walk.Blocks);
                // A graphic may stand before the group on the same object.
                for (var index = from; index < _items.Count; index++)
                    _items[index] = _items[index] with { Alpha = walk.Alpha, Blocks = walk.Blocks && _items[index].Graphic.BlocksInput };
            }
            else if (component is Graphic graphic)
            {
                _items.Add(new DrawItem(graphic, walk.Alpha, walk.Clip, walk.Corners, walk.Blocks && graphic.BlocksInput));
            }
            else if (component is RectMask mask)
            {
                var more = mask.Margin * ScaleFactor;
                walk.Clip = Intersect(walk.Clip, rect.ScreenBounds + new Vector4(-more, -more, more, more));
                walk.IsMasked = true;
                if (mask.CornerRadius > 0) walk.Corners = new ClipCorners(rect.ScreenBounds, mask.CornerRadius * rect.WorldScale.X);
                // What stands before the mask on the same object is cut too.
                for (var index = from; index < _items.Count; index++) _items[index] = _items[index] with { Clip = walk.Clip };
            }
        }

        var hasCells = walk.IsMasked && rect.Layout is not null;
        foreach (var child in rect.Children)
        {
            if (child is not RectTransform childRect || !child.SceneObject.ActiveInHierarchy) continue;
            if (!hasCells || !IsAway(childRect, walk.Clip)) Collect(childRect, walk);
        }
    }

    /// <summary>A long list costs what is seen of it: a cell that has scrolled away is left out with all that is in it.</summary>
    private bool IsAway(RectTransform cell, Vector4 clip)
    {
        var (bounds, more) = (cell.ScreenBounds, Overhang * ScaleFactor);
        return bounds.X - more > clip.Z || bounds.Y - more > clip.W || bounds.Z + more < clip.X || bounds.W + more < clip.Y;
    }

    private static Vector4 Intersect(Vector4 a, Vector4 b) =>
        new(Math.Max(a.X, b.X), Math.Max(a.Y, b.Y), Math.Min(a.Z, b.Z), Math.Min(a.W, b.W));

    private record struct Walk(float Alpha, Vector4 Clip, ClipCorners Corners, bool Blocks, bool IsMasked);
}
