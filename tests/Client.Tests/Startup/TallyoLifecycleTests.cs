using System.Collections.Concurrent;
using Client.Startup;
using Engine;
using VX.NativeServices;

namespace Client.Tests;

public sealed class TallyoLifecycleTests
{
    [Fact]
    public void StatisticsSleepWithTheProgram()
    {
        using var runtime = new Runtime();
        using var bridge = new LocalBridge(runtime.MainThread);
        var told = new ConcurrentQueue<string>();
        bridge.Add("com.tallyo.android.Tallyo", new JavaClass
        {
            { "setup", arguments => ((Action)arguments[6]!)() },
            { "onPause", _ => told.Enqueue("sleep") },
            { "onResume", _ => told.Enqueue("wake") },
        });
        bridge.Add("com.tallyo.android.integration.TallyoHelper", new JavaClass
        {
            { "trackEvent", _ => { } },
            { "attachProperties", _ => { } },
        });
        using var services = new JniDispatcher(bridge);
        using var tallyo = new Tallyo(services, new StoredPreferences(), runtime.MainThread);
        new SceneObject("Statistics").AddComponent<TallyoLifecycle>().Tallyo = tallyo;
        var isSetUp = tallyo.Setup("token", limitedTracking: true, new Dictionary<string, object?>());
        Waiting.Until(() => isSetUp.IsCompleted, Step);

        runtime.SetPaused(true);
        Waiting.Until(() => told.Count == 1, Step);
        runtime.SetPaused(false);
        Waiting.Until(() => told.Count == 2, Step);
        runtime.Quit();
        Waiting.Until(() => told.Count == 3, Step);
        Assert.Equal(["sleep", "wake", "sleep"], told);

        void Step() => runtime.Step(0.01);
    }
}
