using Client.Screens;
using Client.Startup;
using Client.View;
using Engine;
using Session.Models;

namespace Client.Lobby.Tests;

/// <summary>The backend goes while a player looks for a battle, and has forgotten him when it is back.</summary>
public sealed class SearchGapTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly PlayedMetaData _meta = new();
    private readonly PlaceFixture<LobbyViewState>.Screens _screens = new();
    private readonly PlaceFixture<LobbyViewState>.SignedInModel _model;
    private readonly IModelOperations _operations = WatchedScreen.Create<IModelOperations>();
    private readonly GameSearchingViewState _search;

    public SearchGapTests()
    {
        _model = new PlaceFixture<LobbyViewState>.SignedInModel(_meta) { State = ApplicationState.GameSearching };
        var args = new BaseViewStateArgs { WindowsStack = _screens.Stack, Time = new PlaceFixture<LobbyViewState>.FrameTime(_runtime) };
        args.ViewStateFactory = new ViewStateFactory(args, (_, _) => null!, () => null!);
        _search = new GameSearchingViewState(args);
        _search.OnEnter();
        ((WatchedScreen)(object)_screens.Get<IGameSearchWindow>()).Answers["get_Close"] = new UIMessage();
    }

    private bool HasAsked => ((WatchedScreen)(object)_operations).Told.ContainsKey(nameof(IModelOperations.StartGameSearching));

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void TheSearchBeginsAnewByItself()
    {
        Pass(3, ApplicationState.GameSearching);
        Pass(8, ApplicationState.ConnectingToMeta);
        Assert.False(HasAsked);
        Pass(0.1, ApplicationState.Idle);
        Assert.True(HasAsked);
    }

    private void Pass(double seconds, ApplicationState state)
    {
        _model.State = state;
        for (var passed = 0.0; passed < seconds; passed += 0.1)
        {
            _runtime.Step(0.1);
            _search.OnPreModelUpdate(_operations, _model);
            _search.OnPostModelUpdate(_model);
        }
    }
}
