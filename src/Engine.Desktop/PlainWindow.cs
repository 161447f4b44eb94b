using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>
/// A sentence in a bare window, for machines on which no <see cref="GameWindow"/> opens: it needs a desktop and nothing of its graphics.
/// </summary>
public static unsafe partial class PlainWindow
{
    /// <summary>From the top of the tallest letters to the end of the lowest.</summary>
    private const int LetterHeight = 22;
    private const int LineHeight = 28;
    private const int Rim = 28;
    private const int TextWidth = 520;

    /// <summary>Grays between the paper and the middle of a stroke.</summary>
    private const int Shades = 4;

    private const int KeyPress = 2, ButtonPress = 4, Expose = 12, ClientMessage = 33;

    /// <summary>Returns when the player has closed it, pressed a key or clicked; at once where there is no desktop.</summary>
    public static void Show(string title, string text)
    {
        if (OperatingSystem.IsWindows()) _ = MessageBoxW(0, text, title, 0);
        if (!OperatingSystem.IsLinux()) return;
        var display = XOpenDisplay(null);
        if (display == 0) return;
        var (dots, height) = Draw(text);
        var screen = XDefaultScreen(display);
        var window = XCreateSimpleWindow(
            display, XDefaultRootWindow(display), 0, 0, TextWidth + (2 * Rim), (uint)height, 0, 0, XWhitePixel(display, screen));
        _ = XStoreName(display, window, title);
        // Otherwise closing it would end the process.
        var closing = XInternAtom(display, "WM_DELETE_WINDOW", 0);
        _ = XSetWMProtocols(display, window, &closing, 1);
        _ = XSelectInput(display, window, (1 << 0) | (1 << 2) | (1 << 15));
        _ = XMapWindow(display, window);
        var pen = XCreateGC(display, window, 0, 0);
        var happened = stackalloc nint[24];
        do
        {
            _ = XNextEvent(display, happened);
            if (*(int*)happened == Expose) Show(display, screen, window, pen, dots);
        }
        while (*(int*)happened is not (KeyPress or ButtonPress or ClientMessage));
        _ = XCloseDisplay(display);
    }

    private static void Show(nint display, int screen, nint window, nint pen, List<Dot>[] dots)
    {
        for (var shade = 0; shade < Shades; shade++)
        {
            var light = (ushort)(ushort.MaxValue * (Shades - 1 - shade) / Shades);
            var color = new ScreenColor { Red = light, Green = light, Blue = light };
            _ = XAllocColor(display, XDefaultColormap(display, screen), &color);
            _ = XSetForeground(display, pen, color.Pixel);
            fixed (Dot* first = CollectionsMarshal.AsSpan(dots[shade])) _ = XDrawPoints(display, window, pen, first, dots[shade].Count, 0);
        }
    }

    /// <summary>The dots of all letters by their shade, and the height that they need.</summary>
    private static (List<Dot>[] Dots, int Height) Draw(string text)
    {
        var face = new FontFace(FontFiles.Standard);
        List<Dot>[] dots = [.. Enumerable.Range(0, Shades).Select(_ => new List<Dot>())];
        var size = LetterHeight / face.LineHeight;
        var (x, y) = (0f, Rim);
        foreach (var word in text.Split(' '))
        {
            var width = word.Sum(letter => face.Advance(letter)) * size;
            if (x > 0 && x + width > TextWidth) (x, y) = (0, y + LineHeight);
            foreach (var letter in word)
            {
                Draw(face, letter, Rim + (int)x, y, dots);
                x += face.Advance(letter) * size;
            }

            x += face.Advance(' ') * size;
        }

        return (dots, y + LineHeight + Rim);
    }

    private static void Draw(FontFace face, int letter, int x, int y, List<Dot>[] dots)
    {
        GlyphInfo* glyph;
        fixed (byte* data = face.Data) glyph = Raylib.LoadFontData(data, face.Data.Length, LetterHeight, &letter, 1, FontType.Default);
        if (glyph is null) return;
        var image = glyph->Image;
        for (var at = 0; at < image.Width * image.Height; at++)
        {
            var shade = (((byte*)image.Data)[at] * Shades / 255) - 1;
            if (shade < 0) continue;
            dots[shade].Add(new Dot((short)(x + glyph->OffsetX + (at % image.Width)), (short)(y + glyph->OffsetY + (at / image.Width))));
        }

        Raylib.UnloadFontData(glyph, 1);
    }

    private readonly record struct Dot(short X, short Y);

    private struct ScreenColor
    {
        public nuint Pixel;
        public ushort Red;
        public ushort Green;
        public ushort Blue;
        public short Flags;
    }

    [LibraryImport("user32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XDefaultScreen(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultColormap(nint display, int screen);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XWhitePixel(nint display, int screen);

    [LibraryImport("libX11.so.6")]
    private static partial nint XCreateSimpleWindow(
        nint display, nint parent, int x, int y, uint width, uint height, uint border, nuint borderColor, nuint color);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XStoreName(nint display, nint window, string name);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetWMProtocols(nint display, nint window, nint* protocols, int count);

    [LibraryImport("libX11.so.6")]
    private static partial int XSelectInput(nint display, nint window, nint events);

    [LibraryImport("libX11.so.6")]
    private static partial int XMapWindow(nint display, nint window);

    [LibraryImport("libX11.so.6")]
    private static partial nint XCreateGC(nint display, nint window, nuint mask, nint values);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, nint* happened);

    [LibraryImport("libX11.so.6")]
    private static partial int XAllocColor(nint display, nint colors, ScreenColor* color);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetForeground(nint display, nint pen, nuint color);

    [LibraryImport("libX11.so.6")]
    private static partial int XDrawPoints(nint display, nint window, nint pen, Dot* points, int count, int mode);
}
