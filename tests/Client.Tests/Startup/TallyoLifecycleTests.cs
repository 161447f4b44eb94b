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
        Until(() => isSetUp.IsCompleted);

        runtime.SetPaused(true);
        Until(() => told.Count == 1);
        runtime.SetPaused(false);
        Until(() => told.Count == 2);
        runtime.Quit();
        Until(() => told.Count == 3);
        Assert.Equal(["sleep", "wake", "sleep"], told);

        void Until(Func<bool> isDone) => Assert.True(SpinWait.SpinUntil(
            () =>
            {
                runtime.Step(0.01);
                return isDone();
            },
            TimeSpan.FromMinutes(2)));
    }
}
