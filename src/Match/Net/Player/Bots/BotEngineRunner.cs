using Engine;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>Where a bot plays, and as whom.</summary>
public sealed record BotSeat(string ServerAddress, int Port, string PlayerName)
{
    /// <summary>The same for all its matches.</summary>
    public string PlayerId { get; init; } = new RandomPlayerIdProvider().PlayerId;

    /// <summary>Watches the rest of a match that it can no longer play in.</summary>
    public bool StaysToTheEnd { get; init; }
}

/// <summary>
/// Plays like somebody who connects to a game server from elsewhere: joins a match, plays until it is over for him, leaves, and joins the
/// next after a pause.
/// </summary>
public sealed class BotEngineRunner(IGameplayModel gameplay, ITime time, BotDecisionMaker decisions, BotSeat seat) : IUpdatable
{
    private const double ReconnectDelay = 10;

    private readonly InputHolder _inputHolder = new();
    private double _secondsToConnect;
    private bool _isEnabled = true;
    private bool _isJoining;

    /// <summary>A match has ended for this bot; the state is still the match's last.</summary>
    public event Action<GameState>? Finished;

    public void Update()
    {
        if (Runtime.Current.Input.WasPressed(Key.P)) _isEnabled = !_isEnabled;
        _inputHolder.SpawnRequest = null;
        var gameState = gameplay.CurrentState;
        var clientId = gameplay.ClientEntityId;
        decisions.FillInputForState(_inputHolder, gameState, clientId);
        var frame = _isEnabled ? _inputHolder.Frame : default;
        if (frame.IsValid()) gameplay.SetInput(frame);
        if (_inputHolder.SpawnRequest is { } request) gameplay.SelectTharn(request);
        Join(gameState, clientId);
        gameplay.Update(TimeData.Of(time));
    }

    public void OnQuit() => gameplay.Disconnect();

    public void OnPause(bool isPaused)
    {
    }

    /// <summary>Into a match, and out of it when it is over.</summary>
    private void Join(GameState gameState, uint clientId)
    {
        if (_isJoining && gameplay.State == GameplayModelState.Idle)
            Log.Warning($"{seat.PlayerName} got into no match at {seat.ServerAddress}:{seat.Port} and tries again in {ReconnectDelay} s.");
        _isJoining = gameplay.State == GameplayModelState.Connecting;
        switch (gameplay.State)
        {
            case GameplayModelState.Idle when _secondsToConnect > 0:
                _secondsToConnect -= Runtime.Current.Clock.DeltaTime;
                break;
            case GameplayModelState.Idle:
                gameplay.CreateAndConnect(seat.ServerAddress, seat.Port, seat.PlayerId, seat.PlayerName);
                decisions.ResetState();
                break;
            case GameplayModelState.Connecting:
                _secondsToConnect = ReconnectDelay;
                break;
            case GameplayModelState.Game when SingletonUtils.MatchEnded(gameState)
                || (!seat.StaysToTheEnd && gameState.WorldState.Eliminated[clientId] is not null):
                Finished?.Invoke(gameState);
                gameplay.Disconnect();
                break;
            case GameplayModelState.Disconnected:
                gameplay.Disconnect();
                break;
        }
    }
}
