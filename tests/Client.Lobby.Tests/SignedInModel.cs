using Session.Models;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Lobby.Tests;

/// <summary>A client that stands in the lobby.</summary>
internal sealed class SignedInModel(IMetaData metaData) : IApplicationModel
{
    public string ServerAddress => "";

    public string GameId => "";

    public uint ClientId => 0;

    public string UpdateURL => "";

    public GameState? InterpolatedState => null;

    public GameStateModel? GameStateModel => null;

    public float NormalizedInterpolationTime => 0;

    public ApplicationState State => ApplicationState.Idle;

    public IMetaData? MetaData => metaData;

    public bool GameNotFound => false;

    public bool GamePlayConnectionLost => false;

    public ILocalGameplay? LocalGameplay => null;
}
