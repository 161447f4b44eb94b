using Tharn.Common.Logger;

namespace Tharn.Net.Gameplay;

/// <summary>The match goes on without the player, who comes back or gives up.</summary>
public sealed class DisconnectedGameplayState(GameplayModelStateFactory factory, INetworkModel network) : GameplayModelStateBase(factory)
{
    public override GameplayModelState State => GameplayModelState.Disconnected;

    public override string GameId => network.GameInfo.GameId;

    public override bool GameWasNotFoundOnLastGameConnection { get; } =
        network.GameInfo.GameExistingState == GameInfo.GameExisting.NotFound;

    public override void Reconnect()
    {
        if (network.NetworkState == NetworkModelState.Disconnected) SetNewState(Factory.CreateReconnectingState());
        else Log.Warning($"Can't reconnect. Network is currently in {network.NetworkState} state");
    }

    public override void Disconnect() => SetNewState(Factory.CreateIdleState());
}
