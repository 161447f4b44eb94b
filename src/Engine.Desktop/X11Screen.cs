using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Whether a window can open. Without a screen the native library would take the whole program down.</summary>
internal static partial class X11Screen
{
    public static bool IsThere
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return true;
            var display = XOpenDisplay(null);
            if (display == 0) return false;
            _ = XCloseDisplay(display);
            return true;
        }
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
