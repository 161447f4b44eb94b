namespace Engine;

public enum ImageKind
{
    Simple,

    /// <summary>The sprite's border keeps its size, the middle stretches.</summary>
    Sliced,

    /// <summary>The sprite repeats.</summary>
    Tiled,

    /// <summary>Only a share of the picture is drawn.</summary>
    Filled,
}

public enum FillMethod
{
    Horizontal,
    Vertical,
    Radial90,
    Radial180,
    Radial360,
}

/// <summary>A picture, or a plain coloured rectangle where it has no sprite.</summary>
public sealed class Image : Graphic
{
    public Sprite? Sprite;

    public ImageKind Kind;

    /// <summary>Size of a sliced sprite's frame, relative to the sprite's own.</summary>
    public float FrameScale = 1;

    /// <summary>Fits the picture into the rectangle without stretching it.</summary>
    public bool PreservesAspect;

    /// <summary>Where it stands then, if the rectangle is wider. A head belongs at the edge that hides where its neck ends.</summary>
    public HorizontalAlignment Horizontal = HorizontalAlignment.Center;

    public float FillAmount = 1;

    public FillMethod FillMethod;

    /// <summary>Where filling starts: 0 left or bottom, 1 right or top; for rings 0 bottom, 1 right, 2 top, 3 left.</summary>
    public int FillOrigin;

    public bool FillsClockwise = true;

    /// <summary>Rounds the corners of a plain rectangle, in canvas units.</summary>
    public float CornerRadius;

    public override float GetPreferredSize(int axis) => Sprite is null ? 0
        : Kind is ImageKind.Sliced or ImageKind.Tiled
            ? (Sprite.Border[axis] + Sprite.Border[axis + 2]) * FrameScale / Sprite.PixelsPerUnit
            : Sprite.Size[axis];
}
