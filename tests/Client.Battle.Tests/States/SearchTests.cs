using Client.Testing;
using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Session.Models;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Client.Battle.Tests;

public sealed class SearchTests : IDisposable
{
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Backend _backend = new();
    private readonly MadeUpGameplay _gameplay = new(new RehearsedFight(new RehearsedFight.Fighter("Runa", true, 0, 1, 1, 1, 1, 3)).State);
    private readonly ApplicationModel _model;

    public SearchTests()
    {
        _model = new ApplicationModel(new ApplicationModelStateFactory(
            new ApplicationModelServices(
                _gameplay, new GameServerRequestModel(0), _backend, _backend, new RandomPlayerIdProvider(), 2345)));
        Step(1);
    }

    public void Dispose() => _log.Dispose();

    [Fact]
    public void AsksOnceASecondUntilAServerIsFound()
    {
        _backend.Answers.Enqueue(new InProgressResult(TimeSpan.Zero));
        _backend.Answers.Enqueue(new ServerGameFoundResult(new GameId("g"), new HostAndPort("host", 9), new CatalogVersion(1)));
        _model.Execute.StartGameSearching();
        Step(0.4);
        Step(0.4);
        Assert.Single(_backend.Waited);
        Step(0.4);
        Step(0.4);
        Assert.Equal([0, 1.2], _backend.Waited, (a, b) => Math.Abs(a - b) < 0.01);
        Assert.Equal("host:9/g as Runa", _gameplay.Calls.Single());
        Assert.Equal(ApplicationState.ConnectingToGame, _model.Execute.State);
    }

    /// <summary>His line was lost, and there is no match any more to come back to.</summary>
    [Fact]
    public void WhatAMatchHasBroughtThatEndedWithoutThePlayerIsAskedForOnce()
    {
        _backend.Answers.Enqueue(new ServerGameFoundResult(new GameId("g"), new HostAndPort("host", 9), new CatalogVersion(1)));
        _model.Execute.StartGameSearching();
        Step(0.1);
        _gameplay.State = GameplayModelState.Disconnected;
        Step(0.1);
        Assert.Empty(_backend.Results);
        _gameplay.GameWasNotFoundOnLastGameConnection = true;
        Step(0.1);
        Step(0.1);
        Assert.Equal(["g"], _backend.Results);
    }

    /// <summary>He leaves the fight, or has lost his line and does not come back.</summary>
    [Theory]
    [InlineData(GameplayModelState.Game, ApplicationState.InGame)]
    [InlineData(GameplayModelState.Disconnected, ApplicationState.ConnectingToGame)]
    public void WhatAMatchBringsThatThePlayerLeavesIsAskedFor(GameplayModelState gameplay, ApplicationState place)
    {
        _backend.Answers.Enqueue(new ServerGameFoundResult(new GameId("g"), new HostAndPort("host", 9), new CatalogVersion(1)));
        _model.Execute.StartGameSearching();
        Step(0.1);
        (_gameplay.GameId, _gameplay.State) = ("g", gameplay);
        Step(0.1);
        Assert.Equal(place, _model.Execute.State);
        _model.Execute.Disconnect();
        Assert.Equal(["g"], _backend.Results);
    }

    [Fact]
    public void ALocalMatchWithoutAMapEndsTheSearch()
    {
        _backend.Answers.Enqueue(new LocalGameFoundResult(new GameId("g"), new CatalogVersion(1), ReadonlyBundle.Empty, []));
        _model.Execute.StartGameSearching();
        Step(0.1);
        Assert.Equal(ApplicationState.Idle, _model.Execute.State);
        Assert.Single(_log.Errors);
    }

    [Fact]
    public void AFailedCatalogIsFetchedAgainASecondLater()
    {
        _backend.Answers.Enqueue(new LocalGameFoundResult(
            new GameId("g"), new CatalogVersion(2),
            new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { ["map"] = "Basin" }, true), []));
        _model.Execute.StartGameSearching();
        Step(0.1);
        Step(0.5);
        Assert.Equal(1, _backend.Catalogs);
        Step(0.6);
        Assert.Equal(2, _backend.Catalogs);
        Assert.Equal("Basin", _gameplay.Calls.Single());
    }

    [Fact]
    public void StepsOfASequenceFollowEachOtherAndAFailureEndsThem()
    {
        var (executor, calls, isDue) = (new CallbackExecutor(false), new List<string>(), false);
        executor.CreateEmptySequence().ContinueWith(() => calls.Add("start"), () => isDue, () => calls.Add("done"))
            .ContinueWith(() => AsyncResultType.Error, () => calls.Add("never")).ContinueWith(() => true, () => calls.Add("never"));
        executor.Process();
        executor.Process();
        Assert.Equal(["start"], calls);
        isDue = true;
        executor.AddCallback(new TaskCallbackContainer<int>(
            Task.FromException<int>(new FormatException()), _ => calls.Add("never"), _ => calls.Add("failed")));
        executor.Process();
        Assert.Equal(["start", "done", "failed"], calls);
        Assert.Equal(0, executor.TaskCount);
    }

    private void Step(double seconds)
    {
        _backend.UnscaledTime += seconds;
        _model.Execute.Update(TimeData.Of(_backend));
    }

    private sealed class Backend : MadeUpMeta, IMetaModel, ITime
    {
        public Queue<IFindGameResult> Answers { get; } = new();

        public List<double> Waited { get; } = [];

        public List<string> Results { get; } = [];

        public int Catalogs { get; private set; }

        string IMetaData.PlayerName => "Runa";

        int IMetaModel.CatalogVersion => 1;

        public override TharnCatalog Catalog => null!;

        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime => 0.1;

        public double ScaledTime => UnscaledTime;

        public double UnscaledTime { get; set; }

        public long ElapsedMilliseconds => (long)(UnscaledTime * 1000);

        public void ResetScaledTime()
        {
        }

        public override Task<IFindGameResult> FindGameAsync(TimeSpan waitTime, string mapPreference)
        {
            Waited.Add(waitTime.TotalSeconds);
            return Task.FromResult(Answers.Dequeue());
        }

        public override Task<GameResult?> GetMatchResultAsync(string gameId)
        {
            Results.Add(gameId);
            return base.GetMatchResultAsync(gameId);
        }

        public override Engine.IAsyncResult<TharnCatalog> GetNewestCatalog() =>
            ++Catalogs == 1 ? AsyncResult<TharnCatalog>.Failed(new TimeoutException()) : AsyncResult<TharnCatalog>.Completed(null!);
    }
}
