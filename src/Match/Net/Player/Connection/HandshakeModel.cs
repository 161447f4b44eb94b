using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>Signs a client in: says who it is, asks for the match, and is done with the first state that has the player in it.</summary>
internal sealed class HandshakeModel(GameInfo gameInfo, GameState initialState, NetworkWriter writer)
{
    private ConnectionHandle? _connection;
    private bool _isAnswered;

    /// <summary>The player is in the match.</summary>
    public bool IsCompleted { get; private set; }

    private string Ids => $"GameId: {gameInfo.GameId}. PlayerId: {gameInfo.PlayerId}.";

    public void Reset(ConnectionHandle connection)
    {
        _connection = connection;
        _isAnswered = IsCompleted = false;
        writer.Write(new AuthRequest(gameInfo.GameId, gameInfo.PlayerId, gameInfo.PlayerName, gameInfo.DeviceId), reliable: true);
    }

    /// <summary>The first answer stands. Nobody is refused later, so any other is somebody else's.</summary>
    public void OnAuthResponse(AuthResponse auth)
    {
        if (_isAnswered) return;
        _isAnswered = true;
        gameInfo.GameExistingState = auth.GameFound ? GameInfo.GameExisting.Found : GameInfo.GameExisting.NotFound;
        if (auth.GameFound)
        {
            gameInfo.GameId = auth.GameId;
            writer.Write(default(InitialStateRequest), reliable: true);
            Log.Debug("Client was authorized successfully by game server. " + Ids);
        }
        else
        {
            _connection!.BeginDisconnect();
            Log.Info("Server declined authorization. Check server logs. " + Ids);
        }
    }

    public void OnGameStateResponse(GameState gs)
    {
        if (IsCompleted) return;
        var (avatarId, client) = gs.WorldState.Client.FindByAccount(gameInfo.PlayerId);
        if (client is null)
        {
            Log.Error("Received a game state without a client entity in it.  " + Ids);
            writer.Write(default(InitialStateRequest), reliable: true);
            return;
        }

        // Until the server has this it sends nothing more, so it must arrive.
        writer.Write(default(InitialStateAckRequest), reliable: true);
        IsCompleted = true;
        gameInfo.AvatarId = avatarId;
        initialState.Copy(gs);
        _connection!.FinishConnect();
    }
}
