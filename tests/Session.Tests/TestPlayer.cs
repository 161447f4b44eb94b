using System.Runtime.CompilerServices;
using Engine;
using Session.Models;
using Tharn.Net;
using Tharn.Net.Gameplay;

namespace Session.Tests;

/// <summary>A whole client without a window. Its frames go on for as long as the test waits for something.</summary>
internal sealed class TestPlayer : IDisposable
{
    private readonly Runtime? _ownRuntime;
    private readonly Clock _time = new();

    /// <param name="beside">Another client of the same process.</param>
    /// <param name="createMatches">For a client that plays.</param>
    /// <param name="analytics">Null if nobody counts.</param>
    public TestPlayer(
        BackendLink backend, StoredPreferences? preferences = null, string name = "", TestPlayer? beside = null,
        Func<ITime, IGameInstanceFactory>? createMatches = null, IAnalyticsService? analytics = null, string? matchServer = null)
    {
        Runtime = beside?.Runtime ?? (_ownRuntime = new Runtime());
        Session = new ClientSession(
            new ClientSettings(backend, preferences ?? new StoredPreferences(), _time)
            {
                PlayerName = name, Analytics = analytics, MatchServer = matchServer,
            },
            session => new GameplayModel(new GameplayModelStateFactory(new GameplayServices(null!, _time, null!, session.DeviceId)
            {
                GameInstanceFactory = createMatches?.Invoke(_time),
            })));
    }

    public Runtime Runtime { get; }

    public ClientSession Session { get; }

    public IMetaModel Meta => Session.Meta;

    public ApplicationState State => Session.Model.Execute.State;

    public void Until(Func<bool> isDone, [CallerArgumentExpression(nameof(isDone))] string awaited = "") =>
        Waiting.Until(isDone, () => Step(1), awaited, () => $"the client is in {State}");

    public T Wait<T>(Task<T> task, [CallerArgumentExpression(nameof(task))] string awaited = "")
    {
        Until(() => task.IsCompleted, awaited);
        return task.Result;
    }

    /// <summary>So many seconds go by for the client, and hardly any for the test.</summary>
    public void Pass(double seconds)
    {
        for (; seconds > 0; seconds--)
        {
            _time.Skipped++;
            Step();
        }
    }

    /// <summary>Between two frames, as while a machine sleeps.</summary>
    public void Leap(double seconds)
    {
        _time.Skipped += seconds;
        Step();
    }

    /// <summary>A twentieth of a second goes by in every frame, however long it takes.</summary>
    public void Play(Func<bool> isDone, double seconds)
    {
        for (; !isDone(); seconds -= 0.05)
        {
            Assert.True(seconds > 0, $"Played in vain; the client is in {State}.");
            _time.Skipped += 0.05;
            Step(0);
        }
    }

    public void Step(int milliseconds = 2)
    {
        _time.UpdateCurrentTime();
        Session.Model.Execute.Update(new TimeData((float)_time.UnscaledDeltaTime, _time.UnscaledTime, _time.ScaledTime));
        Runtime.Step();
        Thread.Sleep(milliseconds);
    }

    /// <summary>Buys the first creature that is to be had, and says which.</summary>
    public string BuySomebody() => Meta.Catalog.Tharns.Select(tharn => tharn.Id.Value).First(kind => Wait(Meta.BuyTharn(kind)).IsSuccess);

    public Tharn.Meta.Tharn? Find(string kind) =>
        Meta.LatestPlayerSnapshot!.Inventory.FindAllTharn().FirstOrDefault(tharn => tharn.TharnBlueprintId.Value == kind);

    public void Dispose()
    {
        Session.Dispose();
        _ownRuntime?.Dispose();
    }

    private sealed class Clock : ITimeService
    {
        private readonly System.Diagnostics.Stopwatch _watch = System.Diagnostics.Stopwatch.StartNew();

        public double Skipped { get; set; }

        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime { get; private set; }

        public double ScaledTime => UnscaledTime;

        public double UnscaledTime { get; private set; }

        public long ElapsedMilliseconds => (long)(UnscaledTime * 1000);

        public void UpdateCurrentTime()
        {
            var now = _watch.Elapsed.TotalSeconds + Skipped;
            (UnscaledDeltaTime, UnscaledTime) = (now - UnscaledTime, now);
        }

        public void ResetScaledTime()
        {
        }
    }
}
