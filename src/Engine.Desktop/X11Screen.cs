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

    public void Dispose()
    {
        if (_display != 0) _ = XCloseDisplay(_display);
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
