using Engine;

namespace Tharn.Net.Gameplay;

/// <summary>Where the gameplay shows developers how the connection and the prediction do.</summary>
public interface IDebugWrapper
{
    /// <summary>Whether more is shown than what costs nothing.</summary>
    bool IsDebugMode { get; }

    INetworkDebuggingWindow NetworkDebuggingWindow { get; }
}

/// <summary>The overlay with the health of the connection and of the prediction.</summary>
public interface INetworkDebuggingWindow
{
    /// <param name="value">Milliseconds.</param>
    void SetPing(int value);

    /// <param name="value">Milliseconds.</param>
    void SetLatency(int value);

    /// <param name="value">Ticks.</param>
    void SetTimePad(float value);

    /// <param name="value">Percent.</param>
    void SetPacketLoss(int value);

    void SetMissPredictCounter(int value);

    void SetFps(float value);

    void SetMinFps(float value);

    void SetDebugCube(Vector3 position);

    void CreateGameMarker(Vector3 position, Color color);
}

/// <summary>Ignores everything, for as long as no overlay is there.</summary>
public sealed class FakeNetworkDebugging : INetworkDebuggingWindow
{
    public void SetPing(int value)
    {
    }

    public void SetLatency(int value)
    {
    }

    public void SetTimePad(float value)
    {
    }

    public void SetPacketLoss(int value)
    {
    }

    public void SetMissPredictCounter(int value)
    {
    }

    public void SetFps(float value)
    {
    }

    public void SetMinFps(float value)
    {
    }

    public void SetDebugCube(Vector3 position)
    {
    }

    public void CreateGameMarker(Vector3 position, Color color)
    {
    }
}

/// <summary>The overlay that is open now. It registers itself.</summary>
public static class NetworkDebugging
{
    private static readonly FakeNetworkDebugging _fakeNetworkDebugging = new();

    public static INetworkDebuggingWindow Instance { get; set; } = _fakeNetworkDebugging;

    public static void Clear() => Instance = _fakeNetworkDebugging;
}

/// <summary>For the player's client.</summary>
public sealed class DebugWrapper(IEnvironmentTypeProvider environmentTypeProvider) : IDebugWrapper
{
    public bool IsDebugMode => environmentTypeProvider.EnvironmentType == EnvironmentType.Debug;

    public INetworkDebuggingWindow NetworkDebuggingWindow => NetworkDebugging.Instance;
}

/// <summary>For bots.</summary>
public sealed class FakeDebugWrapper : IDebugWrapper
{
    public bool IsDebugMode => Device.IsDebugBuild;

    public INetworkDebuggingWindow NetworkDebuggingWindow { get; } = new FakeNetworkDebugging();
}
