namespace Engine;

/// <summary>Base of everything that is drawn on a canvas, in the rectangle of its object.</summary>
public abstract class Graphic : Component
{
    public Color Color = Color.White;

    /// <summary>Null for the plain interface material.</summary>
    public Material? Material;

    /// <summary>The pointer stops here; off for decoration that lies over a button.</summary>
    public bool BlocksInput = true;

    /// <summary>A control's state colour, multiplied with <see cref="Color"/>.</summary>
    [NotAuthored]
    public Color Tint = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>The size that its content would like along an axis (0 is x, 1 is y); layouts ask for it.</summary>
    public virtual float GetPreferredSize(int axis) => 0;

    protected override void OnCreated()
    {
        if (Runtime.IsDrawn) Runtime.Graphics.NewGraphics.Add(this);
    }

    /// <summary>Call when the preferred size changed.</summary>
    protected void ContentChanged()
    {
        if (IsActiveAndEnabled && Rect is { } rect) Runtime.Layout.Mark(rect);
    }
}

/// <summary>Catches the pointer and draws nothing.</summary>
public sealed class InputArea : Graphic;

/// <summary>Shows a texture as it is, such as a photo made at run time.</summary>
public sealed class RawImage : Graphic
{
    public Texture? Texture;

    /// <summary>Shares of the texture: left, bottom, width, height.</summary>
    public System.Numerics.Vector4 Part = new(0, 0, 1, 1);

    public override float GetPreferredSize(int axis) => axis == 0 ? Texture?.Width ?? 0 : Texture?.Height ?? 0;
}
