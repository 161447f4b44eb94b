using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Asks Windows for what a window will need: without it the native library would take the whole program down.</summary>
internal static unsafe partial class WindowsScreen
{
    private const uint DrawToWindow = 4, SupportOpenGl = 32, DoubleBuffer = 1;

    /// <summary>Tries OpenGL 3.3 with its core profile, and leaves nothing behind.</summary>
    public static bool CanDraw()
    {
        var window = CreateWindowExW(0, "STATIC", "", 0, 0, 0, 1, 1, 0, 0, 0, 0);
        var canvas = GetDC(window);
        var looks = new PixelFormat
        {
            Size = (ushort)sizeof(PixelFormat), Version = 1, Flags = DrawToWindow | SupportOpenGl | DoubleBuffer, ColorBits = 32
        };
        _ = SetPixelFormat(canvas, ChoosePixelFormat(canvas, &looks), &looks);
        // Only where a plain context is current does the driver tell how to make others.
        var plain = wglCreateContext(canvas);
        _ = wglMakeCurrent(canvas, plain);
        var context = CreateContext(canvas);
        _ = wglMakeCurrent(0, 0);
        if (context != 0) _ = wglDeleteContext(context);
        if (plain != 0) _ = wglDeleteContext(plain);
        _ = ReleaseDC(window, canvas);
        _ = DestroyWindow(window);
        return context != 0;
    }

    private static nint CreateContext(nint canvas)
    {
        const int majorVersion = 0x2091, minorVersion = 0x2092, profile = 0x9126, core = 1;
        var create = (delegate* unmanaged<nint, nint, int*, nint>)wglGetProcAddress("wglCreateContextAttribsARB");
        if (create is null) return 0;
        fixed (int* wanted = (ReadOnlySpan<int>)[majorVersion, 3, minorVersion, 3, profile, core, 0]) return create(canvas, 0, wanted);
    }

    [StructLayout(LayoutKind.Sequential, Size = 40)]
    private struct PixelFormat
    {
        public ushort Size;
        public ushort Version;
        public uint Flags;
        public byte PixelType;
        public byte ColorBits;
    }

    [LibraryImport("user32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial nint CreateWindowExW(
        uint outer, string kind, string title, uint style, int x, int y, int width, int height,
        nint parent, nint menu, nint module, nint data);

    [LibraryImport("user32.dll")]
    private static partial int DestroyWindow(nint window);

    [LibraryImport("user32.dll")]
    private static partial nint GetDC(nint window);

    [LibraryImport("user32.dll")]
    private static partial int ReleaseDC(nint window, nint canvas);

    [LibraryImport("gdi32.dll")]
    private static partial int ChoosePixelFormat(nint canvas, PixelFormat* wanted);

    [LibraryImport("gdi32.dll")]
    private static partial int SetPixelFormat(nint canvas, int format, PixelFormat* wanted);

    [LibraryImport("opengl32.dll")]
    private static partial nint wglCreateContext(nint canvas);

    [LibraryImport("opengl32.dll")]
    private static partial int wglMakeCurrent(nint canvas, nint context);

    [LibraryImport("opengl32.dll")]
    private static partial int wglDeleteContext(nint context);

    [LibraryImport("opengl32.dll", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint wglGetProcAddress(string name);
}
