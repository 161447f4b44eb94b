using Tharn.Common.Logger;

namespace Tharn.Net.Gameplay;

/// <summary>Puts a match of this process together, a step a frame, and waits until the player is in it.</summary>
public sealed class GameInstancePreparingState(
    GameplayModelStateFactory factory, GameInstanceBuilder builder, LocalGame game, LocalClient localClient)
    : GameplayModelStateBase(factory)
{
    private GameInstance? _gameInstance;

    public override GameplayModelState State => GameplayModelState.Connecting;

    public override void Update(TimeData time)
    {
        try
        {
            Prepare(time);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            builder.Dispose();
            _gameInstance?.Dispose();
            SetNewState(Factory.CreateIdleState());
        }
    }

    private void Prepare(TimeData time)
    {
        if (_gameInstance is null)
        {
            if (builder.Result is null)
            {
                builder.Next();
                return;
            }

            _gameInstance = builder.Result;
            _gameInstance.ClientManager.Connect(localClient);
        }

        _gameInstance.Update(time.UnscaledDeltaTime);
        if (_gameInstance.CurrentGameState.WorldState.Avatar[localClient.EntityId] is null) return;

        Factory.Services.Analytics?.SendMatchmakingFunnelEvent(
            MatchmakingFunnelEvent.ConnectedToGame, MatchmakingFunnelEvent.GameInfoReceived);
        var info = new GameInfo("", 0, _gameInstance.Id, localClient.Id, localClient.Name, localClient.DeviceId)
        {
            AvatarId = localClient.EntityId,
        };
        var requests = new LocalGameRequestModel(_gameInstance.CheatHandler);
        var local = new LocalGameplay(_gameInstance.Id, game.Teams, _gameInstance.GameStatistics, requests, game.RestartOnFinish);
        SetNewState(Factory.CreateLocalGameInstanceState(info, _gameInstance, local, localClient));
    }
}
