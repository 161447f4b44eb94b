namespace Tharn.Net;

/// <summary>The first thing that a client says: who it is, and which game it wants.</summary>
/// <param name="GameId">Empty for any game.</param>
public readonly record struct AuthRequest(string GameId, string PlayerId, string PlayerName, string DeviceId) : IMessage
{
    /// <summary>All texts at their longest.</summary>
    public const int MaxSize = 1 + 4 * (1 + BitPacker.MaxStringBytes);

    public static byte Kind => (byte)ClientPacketContent.Auth;

    public static AuthRequest Read(BitUnpacker unpacker)
    {
        var gameId = unpacker.UnpackString();
        var playerId = unpacker.UnpackString();
        var playerName = unpacker.UnpackString();
        return new AuthRequest(gameId, playerId, playerName, unpacker.UnpackString());
    }

    public void Write(BitPacker packer)
    {
        packer.PackString(GameId);
        packer.PackString(PlayerId);
        packer.PackString(PlayerName);
        packer.PackString(DeviceId);
    }

    /// <summary>The device id stays out of logs: it is what protects the player's seat.</summary>
    public override string ToString() => $"GameId: {GameId} PlayerId: {PlayerId} PlayerName: {PlayerName}";
}

/// <param name="GameFound">Whether the player may play in this game.</param>
public readonly record struct AuthResponse(bool GameFound, string GameId) : IMessage
{
    public const int MaxSize = 2 + 1 + BitPacker.MaxStringBytes;

    public static byte Kind => (byte)ServerPacketContent.Auth;

    public static AuthResponse Read(BitUnpacker unpacker)
    {
        var gameFound = unpacker.UnpackBool();
        return new AuthResponse(gameFound, unpacker.UnpackString());
    }

    public void Write(BitPacker packer)
    {
        packer.PackBool(GameFound);
        packer.PackString(GameId);
    }
}

/// <summary>An accepted client asks for the rule book and the first state.</summary>
public readonly record struct InitialStateRequest : IMessage
{
    public static byte Kind => (byte)ClientPacketContent.InitialGameStateRequest;

    public void Write(BitPacker packer)
    {
    }
}

/// <summary>The client has the first state and is ready for what changes.</summary>
public readonly record struct InitialStateAckRequest : IMessage
{
    public static byte Kind => (byte)ClientPacketContent.InitialGameStateAcknowledge;

    public void Write(BitPacker packer)
    {
    }
}

/// <param name="Version">Of the rule book that the client has read.</param>
public readonly record struct RulebookAckRequest(uint Version) : IMessage
{
    public static byte Kind => (byte)ClientPacketContent.RuleBookAck;

    public static RulebookAckRequest Read(BitUnpacker unpacker) => new(unpacker.UnpackUInt32(8));

    public void Write(BitPacker packer) => packer.PackUInt32(Version, 8);
}
