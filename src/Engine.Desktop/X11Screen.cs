using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>
/// The screen that a window opens on. Without one the native library would take the whole program down. Hold it until the window
/// is there: a virtual screen starts anew when its last program leaves.
/// </summary>
internal sealed partial class X11Screen : IDisposable
{
    private readonly nint _display;

    private X11Screen(nint display) => _display = display;

    /// <summary>Null where there is none.</summary>
    public static X11Screen? Find()
    {
        if (!OperatingSystem.IsLinux()) return new X11Screen(0);
        var display = XOpenDisplay(null);
        return display == 0 ? null : new X11Screen(display);
    }

    /// <summary>Where the pointer is on the whole screen, counted from its upper left corner.</summary>
    public (int X, int Y) FindPointer()
    {
        _ = XQueryPointer(_display, XDefaultRootWindow(_display), out _, out _, out var x, out var y, out _, out _, out _);
        return (x, y);
    }

    /// <summary>From wherever it is by then, so that no movement of the hand gets lost.</summary>
    public void MovePointer(int right, int down)
    {
        _ = XWarpPointer(_display, 0, 0, 0, 0, 0, 0, right, down);
        _ = XFlush(_display);
    }

    public void Dispose()
    {
        if (_display != 0) _ = XCloseDisplay(_display);
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XQueryPointer(
        nint display, nint window, out nint root, out nint child, out int rootX, out int rootY, out int x, out int y, out uint buttons);

    [LibraryImport("libX11.so.6")]
    private static partial int XWarpPointer(
        nint display, nint source, nint target, int sourceX, int sourceY, uint sourceWidth, uint sourceHeight, int x, int y);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);
}
