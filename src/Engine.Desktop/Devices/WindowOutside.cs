using System.ComponentModel;
using System.Diagnostics;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>The desktop around the window: its clipboard, its browser, its folders.</summary>
internal sealed class WindowOutside(GameWindow window) : IOutside
{
    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public void Open(Uri address)
    {
        // The address is one argument of the system's own opener; no shell ever reads it.
        var start = OperatingSystem.IsWindows()
            ? new ProcessStartInfo("rundll32.exe", ["url.dll,FileProtocolHandler", address.AbsoluteUri])
            : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open", [address.AbsoluteUri]);
        try
        {
            Process.Start(start)?.Dispose();
        }
        catch (Win32Exception exception)
        {
            EngineLog.Warning($"No browser could be started for {address}: {exception.Message}");
        }
    }

    public void SaveScreenshot(string file, int scale = 1) => window.TakePicture(file, scale);
}
