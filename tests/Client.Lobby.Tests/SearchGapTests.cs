using Client.Screens;
using Client.Startup;
using Client.Testing;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Session.Models;
using Tharn.Net.Gameplay;

namespace Client.Lobby.Tests;

/// <summary>The backend goes while a player looks for a battle, and has forgotten him when it is back.</summary>
public sealed class SearchGapTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly PlayedMetaData _meta = new();
    private readonly PlaceFixture<LobbyViewState>.Screens _screens = new();
    private readonly PlaceFixture<LobbyViewState>.SignedInModel _model;
    private readonly IModelOperations _operations = WatchedScreen.Create<IModelOperations>();
    private readonly BaseViewStateArgs _args;

    public SearchGapTests()
    {
        _model = new PlaceFixture<LobbyViewState>.SignedInModel(_meta) { State = ApplicationState.GameSearching };
        _args = new BaseViewStateArgs { WindowsStack = _screens.Stack, Time = new PlaceFixture<LobbyViewState>.FrameTime(_runtime) };
        _args.ViewStateFactory = new ViewStateFactory(_args, (_, _) => null!, () => null!);
    }

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    /// <param name="ticketId">Of his squad; empty for a player alone.</param>
    /// <param name="order">By which the search begins.</param>
    [Theory]
    [InlineData("", nameof(IModelOperations.StartGameSearching))]
    [InlineData("ticket", nameof(IModelOperations.StartSquadGameSearching))]
    public void TheSearchBeginsAnewByItself(string ticketId, string order)
    {
        var search = ticketId.Length == 0 ? new GameSearchingViewState(_args) : new SquadGameSearchingViewState(_args, ticketId);
        search.OnEnter();
        foreach (var screen in (object[])[_screens.Get<IGameSearchWindow>(), _screens.Get<ICommonDialog>()])
            (((WatchedScreen)screen).Answers["get_Close"], ((WatchedScreen)screen).Answers["get_Ok"]) = (new UIMessage(), new UIMessage());
        var told = ((WatchedScreen)(object)_operations).Told;
        Pass(search, 3, ApplicationState.GameSearching);
        Pass(search, 8, ApplicationState.ConnectingToMeta);
        Assert.DoesNotContain(order, told);
        Pass(search, 0.1, ApplicationState.Idle);
        Assert.Equal(ticketId, string.Concat(told[order]!));
    }

    /// <param name="isForgotten">By a backend that has started anew: then no friend is to blame.</param>
    /// <param name="reason">That he reads.</param>
    [Theory]
    [InlineData(false, "squad.search.ended.body")]
    [InlineData(true, "squad.search.forgotten")]
    public void WhoseSquadSearchesNoMoreIsToldWhy(bool isForgotten, string reason)
    {
        var search = new SquadGameSearchingViewState(_args, "ticket");
        search.OnEnter();
        var dialog = (WatchedScreen)(object)_screens.Get<ICommonDialog>();
        (dialog.Answers["get_Close"], dialog.Answers["get_Ok"]) = (new UIMessage(), new UIMessage());
        ((WatchedScreen)(object)_screens.Get<IGameSearchWindow>()).Answers["get_Close"] = new UIMessage();
        Pass(search, 3, ApplicationState.GameSearching);
        if (isForgotten) Pass(search, 8, ApplicationState.ConnectingToMeta);
        if (isForgotten) Pass(search, 0.1, ApplicationState.Idle);
        Pass(search, 1, ApplicationState.GameSearching);
        Assert.DoesNotContain("SetData", dialog.Told.Keys);
        Pass(search, 1, ApplicationState.Idle);
        Assert.Equal(reason, dialog.Told["SetData"]![1]);
    }

    [Fact]
    public void NobodyIsAskedAboutASearchThatHasFoundItsBattle()
    {
        var search = new SquadGameSearchingViewState(_args, "ticket");
        search.OnEnter();
        var dialog = (WatchedScreen)(object)_screens.Get<ICommonDialog>();
        (dialog.Answers["get_Close"], dialog.Answers["get_Ok"], dialog.Answers["get_IsShown"]) = (new UIMessage(), new UIMessage(), true);
        ((WatchedScreen)(object)_screens.Get<IGameSearchWindow>()).Answers["get_Close"] = new UIMessage();
        Pass(search, 1, ApplicationState.GameSearching);
        Assert.DoesNotContain("Hide", dialog.Told.Keys);
        Pass(search, 1, ApplicationState.ConnectingToGame);
        Assert.Contains("Hide", dialog.Told.Keys);
    }

    /// <param name="isTooLate">His friends are on their way into a match.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoCallsOffForHisSquadComesAlongWhereItIsTooLate(bool isTooLate)
    {
        var client = new SearchingClient(_runtime);
        client.Answers[nameof(IMetaModel.FindSquadGameAsync)] =
            Task.FromResult<IFindGameResult>(new InProgressResult(TimeSpan.FromSeconds(10)));
        client.Answers[nameof(IMetaModel.StopFindingGameAsync)] =
            isTooLate ? Task.FromException(new ServerException(2, "They are on their way.")) : Task.CompletedTask;
        client.Model.Execute.StartSquadGameSearching("ticket");
        client.Step(3);
        client.Answers[nameof(IMetaModel.FindSquadGameAsync)] =
            Task.FromResult<IFindGameResult>(new ServerGameFoundResult(new("game"), new("arena", 7), new(1)));
        client.Model.Execute.FinishGameSearching();
        client.Step(3);
        Assert.Equal(isTooLate, ((WatchedScreen)(object)client.Gameplay).Told.ContainsKey(nameof(IGameplayModel.Connect)));
        Assert.Equal(ApplicationState.Idle, client.Model.Execute.State);
    }

    /// <summary>His old link may be dead without knowing it: whatever he wants next would wait for that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoLeavesAMatchThatHeHasLostReachesTheBackendAnew(bool isLost)
    {
        var client = new SearchingClient(_runtime);
        var gameplay = (WatchedScreen)(object)client.Gameplay;
        gameplay.Answers["get_State"] = GameplayModelState.Connecting;
        client.Step(1);
        if (isLost) gameplay.Answers["get_State"] = GameplayModelState.Disconnected;
        client.Model.Execute.Disconnect();
        Assert.Equal(isLost, client.Meta.Told.ContainsKey(nameof(IMetaModel.Disconnect)));
    }

    [Fact]
    public void WhoHasLeftTooManyMatchesReadsWhyHeWaits()
    {
        var client = new SearchingClient(_runtime);
        client.Answers[nameof(IMetaModel.FindGameAsync)] =
            Task.FromException<IFindGameResult>(new MatchmakingOnCooldownException());
        client.Model.Execute.StartGameSearching();
        client.Step(1);
        var search = new GameSearchingViewState(_args);
        search.OnEnter();
        var window = (WatchedScreen)(object)_screens.Get<IGameSearchWindow>();
        window.Answers["get_Close"] = new UIMessage();
        for (var frame = 0; frame < 2; frame++)
        {
            search.OnPreModelUpdate(_operations, client.Model.Execute);
            search.OnPostModelUpdate(client.Model.Execute);
        }

        Assert.Equal(["matchmaking.held_back"], window.Told["ShowSubHeader"]!);
    }

    /// <param name="wasIn">He was in the match, has lost it and leaves it himself.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoNeverGetsIntoHisMatchReadsThatItsServerDoesNotAnswer(bool wasIn)
    {
        var view = new ApplicationView(() => new GameSearchingViewState(_args), _args);
        var dialog = (WatchedScreen)(object)_screens.Get<ICommonDialog>();
        (dialog.Answers["get_Close"], dialog.Answers["get_IsShown"]) = (new UIMessage(), true);
        ((WatchedScreen)(object)_screens.Get<IGameSearchWindow>()).Answers["get_Close"] = new UIMessage();
        Pass(view.Execute, 1, ApplicationState.GameSearching);
        Pass(view.Execute, 10, ApplicationState.ConnectingToGame);
        _model.GamePlayConnectionLost = wasIn;
        if (wasIn) Pass(view.Execute, 1, ApplicationState.ConnectingToGame);
        Pass(view.Execute, 0.1, ApplicationState.Idle);
        Assert.Equal(wasIn, dialog.Told.GetValueOrDefault("SetData") is null);
        if (!wasIn)
        {
            // His backend may be gone too, and come back: no search begins behind the dialog.
            Assert.Equal(["arena"], ((LocalizeData)dialog.Told["SetData"]![2]!).Params);
            Pass(view.Execute, 30, ApplicationState.ConnectingToMeta);
            Pass(view.Execute, 1, ApplicationState.Idle);
            Assert.IsType<GameSearchingViewState>(view.Execute);
            dialog.Answers["get_IsShown"] = false;
            Pass(view.Execute, 0.1, ApplicationState.Idle);
        }

        Assert.IsType<LobbyLoadingViewState>(view.Execute);
        Assert.DoesNotContain(nameof(IModelOperations.StartGameSearching), ((WatchedScreen)(object)_operations).Told.Keys);
    }

    private void Pass(BaseViewState search, double seconds, ApplicationState state)
    {
        _model.State = state;
        for (var passed = 0.0; passed < seconds; passed += 0.1)
        {
            _runtime.Step(0.1);
            search.OnPreModelUpdate(_operations, _model);
            search.OnPostModelUpdate(_model);
        }
    }

    /// <summary>The client's own model, at a backend that answers what the test wants.</summary>
    private sealed class SearchingClient
    {
        private readonly Runtime _runtime;
        private readonly PlaceFixture<LobbyViewState>.FrameTime _time;

        public SearchingClient(Runtime runtime)
        {
            (_runtime, _time) = (runtime, new(runtime));
            var meta = WatchedScreen.Create<IMetaModel>();
            Meta = (WatchedScreen)(object)meta;
            Answers["get_State"] = MetaState.Connected;
            Model = new ApplicationModel(new ApplicationModelStateFactory(new(
                Gameplay, WatchedScreen.Create<IGameServerRequestModel>(), meta, _time, WatchedScreen.Create<IPlayerIdProvider>(), 0)));
            Step(1);
        }

        public ApplicationModel Model { get; }

        public IGameplayModel Gameplay { get; } = WatchedScreen.Create<IGameplayModel>();

        public WatchedScreen Meta { get; }

        public Dictionary<string, object> Answers => Meta.Answers;

        public void Step(double seconds)
        {
            for (; seconds > 0; seconds -= 0.1)
            {
                _runtime.Step(0.1);
                Model.Execute.Update(TimeData.Of(_time));
            }
        }
    }
}
