using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// Draws the marks of a health bar into a picture for the image on its object: one for every so many points, each tenth of
/// them larger. They show at a glance how much a creature can take.
/// </summary>
public sealed class RisksTextureGenerator : Component
{
    private const int Height = 50;

    /// <summary>Bars pass from creature to creature at every spawn, so it is painted over and not replaced.</summary>
    private readonly Texture _texture = new() { Name = "Risks" };

    private RectTransform? _rectTransform;
    private Sprite? _picture;

    /// <summary>Makes the picture anew when the rectangle gets another size.</summary>
    public bool RegenerateOnPopulateMesh;

    /// <summary>The least width of a picture with marks.</summary>
    public int TargetResolution = 300;

    /// <summary>The points from one mark to the next.</summary>
    public int UnitsPerRisk = 10000;

    [Authored]
    private int _health = 14300;

    /// <summary>In canvas units.</summary>
    [Authored]
    private int _riskWidth = 1;

    /// <summary>Of the whole bar; marks hang from its upper edge.</summary>
    [Authored]
    private float _riskHeight = 0.5f;

    [Authored]
    private int _riskBigWidth = 1;

    [Authored]
    private float _riskBigHeight = 0.5f;

    /// <summary>The width of the picture made last.</summary>
    public int Resolution { get; private set; } = 300;

    public void SetHealth(int value)
    {
        _health = value;
        Generate();
    }

    public void Generate()
    {
        _rectTransform ??= Rect;
        var risks = Math.Max(_health - 1, 0) / UnitsPerRisk;
        Resolution = 10;
        if (risks > 0)
        {
            Resolution = risks;
            while (Resolution < TargetResolution) Resolution *= 2;
        }

        var pixelsPerUnit = Resolution / Math.Max(_rectTransform?.Width ?? Resolution, 1);
        var step = (int)MathF.Ceiling(_health > 0 ? Math.Clamp((float)UnitsPerRisk / _health, 0, 1) * Resolution : 0);
        // The picture has room for every usual width, and shows as much of itself as is needed.
        var room = Math.Max(2 * TargetResolution, Resolution);
        var pixels = _texture.Width == room ? _texture.Pixels : new byte[room * Height * 4];
        Array.Clear(pixels);
        for (var risk = 1; risk <= risks; risk++)
        {
            var (units, share) = risk % 10 == 0 ? (_riskBigWidth, _riskBigHeight) : (_riskWidth, _riskHeight);
            var width = Math.Max(1, (int)MathF.Round(pixelsPerUnit * units));
            DrawLine(pixels, room, (risk * step) - 1 - (width / 2), width, share);
        }

        _texture.SetPixels(room, Height, pixels);
        _picture ??= new Sprite(_texture);
        _picture.Part = new Vector4(0, 0, Resolution, Height);
        if (GetComponent<Image>() is { } image) image.Sprite = _picture;
    }

    protected override void OnCreated() => Generate();

    protected override void OnRectChanged()
    {
        if (RegenerateOnPopulateMesh) Generate();
    }

    /// <summary>In opaque black, never into the last column that is shown.</summary>
    private void DrawLine(byte[] pixels, int room, int x, int width, float share)
    {
        var (bottom, end) = ((int)MathF.Round((1 - share) * Height), Math.Min(x + width, Resolution - 1));
        for (var row = bottom; row < Math.Min(bottom + (int)(share * Height), Height); row++)
        {
            for (var column = Math.Max(x, 0); column < end; column++) pixels[(((row * room) + column) * 4) + 3] = byte.MaxValue;
        }
    }
}
