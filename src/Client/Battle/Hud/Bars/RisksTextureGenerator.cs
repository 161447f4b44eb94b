using Engine;

namespace Client.Battle.Hud;

/// <summary>
/// Draws the marks of a health bar into a picture of its own, for the image on its object: one for every so many points, each tenth of
/// them larger. They show at a glance how much a creature can take.
/// </summary>
public sealed class RisksTextureGenerator : Component
{
    private const int Height = 50;

    private RectTransform? _rectTransform;
    private Texture? _texture2D;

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
        if (value == _health && _texture2D is not null) return;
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

        var pixels = new byte[Resolution * Height * 4];
        var step = (int)MathF.Ceiling(_health > 0 ? Math.Clamp((float)UnitsPerRisk / _health, 0, 1) * Resolution : 0);
        var pixelsPerUnit = Resolution / Math.Max(_rectTransform?.Width ?? Resolution, 1);
        var small = Math.Max(1, (int)MathF.Round(pixelsPerUnit * _riskWidth));
        var big = Math.Max(1, (int)MathF.Round(pixelsPerUnit * _riskBigWidth));
        for (var risk = 1; risk <= risks; risk++)
        {
            var (width, height) = risk % 10 == 0 ? (big, _riskBigHeight) : (small, _riskHeight);
            DrawLine(pixels, (risk * step) - 1 - (width / 2), (int)MathF.Round((1 - height) * Height), width, (int)(height * Height));
        }

        if (_texture2D is null)
        {
            _texture2D = new Texture { Name = "Risks" };
            if (GetComponent<Image>() is { } image) image.Sprite = new Sprite(_texture2D);
        }

        _texture2D.SetPixels(Resolution, Height, pixels);
    }

    protected override void OnRectChanged()
    {
        if (RegenerateOnPopulateMesh) Generate();
    }

    /// <summary>In opaque black, never into the last column.</summary>
    private void DrawLine(byte[] pixels, int x, int y, int width, int height)
    {
        width = Math.Min(width, Resolution - 1 - x);
        for (var row = y; row < Math.Min(y + height, Height); row++)
        {
            for (var column = Math.Max(x, 0); column < x + width; column++) pixels[(((row * Resolution) + column) * 4) + 3] = byte.MaxValue;
        }
    }
}
