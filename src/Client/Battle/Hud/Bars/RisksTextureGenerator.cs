using System.Collections.Concurrent;
using Engine;

namespace Client.Battle.Hud;

/// <summary>
/// Draws the marks of a health bar into a picture for the image on its object: one for every so many points, each tenth of
/// them larger. They show at a glance how much a creature can take.
/// </summary>
public sealed class RisksTextureGenerator : Component
{
    private const int Height = 50;

    /// <summary>Bars pass from creature to creature at every spawn, but a match knows only a few kinds of marks.</summary>
    private static readonly ConcurrentDictionary<Marks, Sprite> Pictures = new();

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
        if (value == _health && _picture is not null) return;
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
        var marks = new Marks(
            Resolution, risks, (int)MathF.Ceiling(_health > 0 ? Math.Clamp((float)UnitsPerRisk / _health, 0, 1) * Resolution : 0),
            (Math.Max(1, (int)MathF.Round(pixelsPerUnit * _riskWidth)), _riskHeight),
            (Math.Max(1, (int)MathF.Round(pixelsPerUnit * _riskBigWidth)), _riskBigHeight));
        _picture = Pictures.GetOrAdd(marks, static marks => marks.Draw());
        if (GetComponent<Image>() is { } image) image.Sprite = _picture;
    }

    protected override void OnRectChanged()
    {
        if (RegenerateOnPopulateMesh) Generate();
    }

    /// <summary>All that decides a picture. Widths and step are in pixels, heights are shares of the bar.</summary>
    private readonly record struct Marks(int Width, int Count, int Step, (int Width, float Height) Small, (int Width, float Height) Big)
    {
        public Sprite Draw()
        {
            var pixels = new byte[Width * Height * 4];
            for (var risk = 1; risk <= Count; risk++)
            {
                var (width, height) = risk % 10 == 0 ? Big : Small;
                DrawLine(pixels, (risk * Step) - 1 - (width / 2), (int)MathF.Round((1 - height) * Height), width, (int)(height * Height));
            }

            return new Sprite(new Texture(Width, Height, pixels) { Name = "Risks" });
        }

        /// <summary>In opaque black, never into the last column.</summary>
        private void DrawLine(byte[] pixels, int x, int y, int width, int height)
        {
            width = Math.Min(width, Width - 1 - x);
            for (var row = y; row < Math.Min(y + height, Height); row++)
            {
                for (var column = Math.Max(x, 0); column < x + width; column++) pixels[(((row * Width) + column) * 4) + 3] = byte.MaxValue;
            }
        }
    }
}
