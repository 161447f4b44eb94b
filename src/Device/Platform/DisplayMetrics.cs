using System.Numerics;
using Engine;

namespace VX.NativeServices;

/// <summary>The device's screen: how large it is, and what of it nothing covers.</summary>
public sealed class DisplayMetrics
{
    private readonly ScreenFacts _screen;
    private (int Long, int Short) _native;
    private (int Long, int Short) _nativeDisplay;

    public DisplayMetrics(ScreenFacts screen)
    {
        _screen = screen;
        _native = _nativeDisplay = (Math.Max(screen.Width, screen.Height), Math.Min(screen.Width, screen.Height));
        Density = PhysicalDpi = Numbers.ToInt32(screen.Density);
        var (size, area) = (screen.Size, screen.SafeArea);
        SafeInset = area / new Vector4(size, size.X, size.Y);
    }

    /// <summary>Pixels per inch, as the system rounds them.</summary>
    public int Density { get; private set; }

    public int PhysicalDpi { get; private set; }

    /// <summary>Left, bottom, width and height of what no notch covers, as shares of the screen.</summary>
    public Vector4 SafeInset { get; private set; }

    /// <summary>The same in pixels.</summary>
    public Vector4 SafeArea => SafeInset * new Vector4(_screen.Width, _screen.Height, _screen.Width, _screen.Height);

    public bool IsLandscape => _screen.Width >= _screen.Height;

    public int Width => IsLandscape ? _native.Long : _native.Short;

    public int Height => IsLandscape ? _native.Short : _native.Long;

    /// <summary>With what the system's own bars take.</summary>
    public int DisplayWidth => IsLandscape ? _nativeDisplay.Long : _nativeDisplay.Short;

    /// <inheritdoc cref="DisplayWidth"/>
    public int DisplayHeight => IsLandscape ? _nativeDisplay.Short : _nativeDisplay.Long;

    /// <summary>Takes what the record has, and keeps the rest.</summary>
    public void ParseDisplayData(JavaRecord? data)
    {
        if (data is null) return;
        _native = ReadSize(data, "width", "height") ?? _native;
        _nativeDisplay = ReadSize(data, "displayWidth", "displayHeight") ?? _nativeDisplay;
        Density = (int)data.Number("density", Density);
        PhysicalDpi = (int)data.Number("physicalDpi", PhysicalDpi);
        if (data.Record("safeInset") is { } inset)
        {
            SafeInset = new((float)inset.Fraction("left"), (float)inset.Fraction("top"), (float)inset.Fraction("width"),
                (float)inset.Fraction("height"));
        }
    }

    private static (int Long, int Short)? ReadSize(JavaRecord data, string width, string height)
    {
        if (!data.Has(width) || !data.Has(height)) return null;
        var (first, second) = ((int)data.Number(width), (int)data.Number(height));
        return (Math.Max(first, second), Math.Min(first, second));
    }
}
