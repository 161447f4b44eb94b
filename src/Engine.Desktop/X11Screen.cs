using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>
/// The screen that a window opens on. Where there is none, or it can't be drawn on, the native library would take the whole program down.
/// Hold it until the window is there: a virtual screen starts anew when its last program leaves.
/// </summary>
internal sealed unsafe partial class X11Screen : IDisposable
{
    private readonly nint _display;

    private X11Screen(nint display) => _display = display;

    /// <summary>Without this library the window puts the pointer back itself in each frame, and two would undo each other's work.</summary>
    public static bool CanMovePointer { get; } = NativeLibrary.TryLoad("libXi.so.6", out _);

    /// <summary>Null where there is none.</summary>
    public static X11Screen? Find()
    {
        if (!OperatingSystem.IsLinux()) return new X11Screen(0);
        try
        {
            var display = XOpenDisplay(null);
            return display == 0 ? null : new X11Screen(display);
        }
        catch (DllNotFoundException)
        {
            throw new PlatformNotSupportedException("No window could be opened: libX11.so.6 is missing. On Debian it is in the package libx11-6.");
        }
    }

    /// <summary>A program has the pointer for itself, as the desktop does while it moves a window or shows a menu.</summary>
    public bool IsPointerTaken
    {
        get
        {
            const int async = 1;
            var refusal = XGrabPointer(_display, XDefaultRootWindow(_display), 0, 0, async, async, 0, 0, 0);
            _ = XUngrabPointer(_display, 0);
            _ = XSync(_display, 0);
            return refusal != 0;
        }
    }

    /// <summary>Where the pointer is on the whole screen, counted from its upper left corner.</summary>
    public (int X, int Y) FindPointer()
    {
        _ = XQueryPointer(_display, XDefaultRootWindow(_display), out _, out _, out var x, out var y, out _, out _, out _);
        return (x, y);
    }

    /// <summary>
    /// From wherever it is by then, so that no movement of the hand gets lost. Call it, if only with nothing, whenever the window has moved
    /// the pointer: where somebody has set his mouse's speed by a matrix, the next movement would leap far away.
    /// </summary>
    public void MovePointer(int right, int down)
    {
        // The one that all mice move.
        const int pointer = 2;
        _ = XIWarpPointer(_display, pointer, 0, 0, 0, 0, 0, 0, right, down);
        _ = XFlush(_display);
    }

    /// <summary>Tries what the window will need, OpenGL 3.3 with its core profile, and leaves nothing behind.</summary>
    public bool CanDraw()
    {
        if (_display == 0) return !OperatingSystem.IsWindows() || WindowsScreen.CanDraw();
        try
        {
            if (glXQueryExtension(_display, out _, out _) == 0) return false;
            // A refusal comes as an error, for which Xlib would end the process.
            var usual = XSetErrorHandler(&Ignore);
            try
            {
                return CreateContext();
            }
            finally
            {
                _ = XSync(_display, 0);
                XSetErrorHandler(usual);
            }
        }
        catch (DllNotFoundException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        if (_display != 0) _ = XCloseDisplay(_display);
    }

    private bool CreateContext()
    {
        const int doubleBuffer = 5, drawableType = 0x8010, renderType = 0x8011, windowBit = 1, colorBit = 1;
        const int majorVersion = 0x2091, minorVersion = 0x2092, profile = 0x9126, core = 1;
        var create = (delegate* unmanaged<nint, nint, nint, int, int*, nint>)glXGetProcAddressARB("glXCreateContextAttribsARB");
        var looks = glXChooseFBConfig(
            _display, XDefaultScreen(_display), [doubleBuffer, 1, drawableType, windowBit, renderType, colorBit, 0], out var count);
        if (looks is null) return false;
        nint context = 0;
        if (create is not null && count > 0)
        {
            fixed (int* wanted = (ReadOnlySpan<int>)[majorVersion, 3, minorVersion, 3, profile, core, 0])
                context = create(_display, looks[0], 0, 1, wanted);
        }

        _ = XFree(looks);
        if (context != 0) glXDestroyContext(_display, context);
        return context != 0;
    }

    [UnmanagedCallersOnly]
    private static int Ignore(nint display, nint error) => 0;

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
    private static partial int XGrabPointer(
        nint display, nint window, int ownerEvents, uint events, int pointerMode, int keyboardMode, nint confineTo, nint cursor, nint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XUngrabPointer(nint display, nint time);

    [LibraryImport("libXi.so.6")]
    private static partial int XIWarpPointer(
        nint display, int device, nint source, nint target, double sourceX, double sourceY, uint sourceWidth, uint sourceHeight, double x,
        double y);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XDefaultScreen(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int discard);

    [LibraryImport("libX11.so.6")]
    private static partial int XFree(void* data);

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged<nint, nint, int> XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [LibraryImport("libGL.so.1")]
    private static partial int glXQueryExtension(nint display, out int errors, out int events);

    [LibraryImport("libGL.so.1")]
    private static partial nint* glXChooseFBConfig(nint display, int screen, ReadOnlySpan<int> wanted, out int count);

    [LibraryImport("libGL.so.1", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint glXGetProcAddressARB(string name);

    [LibraryImport("libGL.so.1")]
    private static partial void glXDestroyContext(nint display, nint context);
}
