namespace Engine;

/// <summary>What a program can do beyond its own window. The window installs it; headless processes keep one that does nothing.</summary>
public interface IOutside
{
    string Clipboard { get; set; }

    /// <summary>Shows a page in the system's browser. Call <see cref="Runtime.OpenAddress"/>, which checks the address first.</summary>
    void Open(Uri address);

    /// <summary>Saves what the next frame shows, so many times as large as the window.</summary>
    void SaveScreenshot(string file, int scale = 1);
}

/// <summary>Keeps the clipboard to itself and opens nothing.</summary>
public sealed class NothingOutside : IOutside
{
    public string Clipboard { get; set; } = "";

    public void Open(Uri address) => EngineLog.Info($"Without a window {address} stays closed.");

    public void SaveScreenshot(string file, int scale = 1) => EngineLog.Info("Without a window there is nothing to save.");
}
