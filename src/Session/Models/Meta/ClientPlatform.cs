namespace Session.Models;

/// <summary>The kind of machine that the client runs on, as the backend is told.</summary>
public static class ClientPlatform
{
    public static string Name { get; } = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "MacOS" : "Linux";
}
