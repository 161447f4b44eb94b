using Engine;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>
/// Tells the service that counts events when the program pauses, goes on and ends. Its object must outlive every scene.
/// </summary>
public sealed class TallyoLifecycle : Component
{
    public Tallyo? Tallyo { get; set; }

    protected override void OnApplicationPause(bool isPaused) => Tallyo?.OnPause(isPaused);

    /// <summary>What has been gathered goes out before the end.</summary>
    protected override void OnApplicationQuit() => Tallyo?.OnPause(true);
}
