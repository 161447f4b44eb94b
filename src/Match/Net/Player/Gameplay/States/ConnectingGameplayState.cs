using Tharn.Common.Logger;

namespace Tharn.Net.Gameplay;

/// <summary>On the way into a match, for the first time or again.</summary>
public sealed class ConnectingGameplayState(GameplayModelStateFactory factory, INetworkModel network, bool isReconnecting)
    : GameplayModelStateBase(factory)
{
    public override GameplayModelState State => GameplayModelState.Connecting;

    public override string ServerAddress => network.GameInfo.ServerAddress;

    public override string GameId => network.GameInfo.GameId;

    public override void OnEnter()
    {
        try
        {
            network.Connect();
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            GiveUp();
        }
    }

    public override void Update(TimeData time)
    {
        switch (network.NetworkState)
        {
            case NetworkModelState.Connected:
                Enter();
                break;
            case NetworkModelState.Disconnected:
                GiveUp();
                break;
        }
    }

    /// <summary>The state is left once the connection has ended.</summary>
    public override void Disconnect() => network.Disconnect();

    /// <summary>A match that can't be shown, perhaps for lack of its map, is left again.</summary>
    private void Enter()
    {
        InGameGameplayState game;
        try
        {
            game = Factory.CreateInGameState();
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            Disconnect();
            return;
        }

        SetNewState(game);
    }

    private void GiveUp() => SetNewState(isReconnecting ? Factory.CreateDisconnectedGameState() : Factory.CreateIdleState());
}
