using Engine;
using Session.Models;
using Tharn.Net.Gameplay;

namespace Session.Tests;

/// <summary>A whole client without a window. Its frames go on for as long as the test waits for something.</summary>
internal sealed class TestPlayer : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly EngineTimeService _time = new();

    public TestPlayer(BackendLink backend, StoredPreferences? preferences = null, string name = "")
    {
        Session = new ClientSession(
            new ClientSettings(backend, preferences ?? new StoredPreferences(), _time) { PlayerName = name },
            session => new GameplayModel(new GameplayModelStateFactory(new GameplayServices(null!, _time, null!, session.DeviceId))));
    }

    public ClientSession Session { get; }

    public MetaModel Meta => Session.Meta;

    public ApplicationState State => Session.Model.Execute.State;

    public void Until(Func<bool> isDone, double seconds = 20)
    {
        for (var end = _time.UnscaledTime + seconds; !isDone();)
        {
            Assert.True(_time.UnscaledTime < end, $"Waited in vain; the client is in {State}, {Meta.Execute.GetType().Name}.");
            Step();
        }
    }

    public T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.Result;
    }

    public void Step()
    {
        _time.UpdateCurrentTime();
        Session.Model.Execute.Update(new TimeData((float)_time.UnscaledDeltaTime, _time.UnscaledTime, _time.ScaledTime));
        _runtime.Step();
        Thread.Sleep(5);
    }

    public void Dispose()
    {
        Session.Dispose();
        _runtime.Dispose();
    }
}
