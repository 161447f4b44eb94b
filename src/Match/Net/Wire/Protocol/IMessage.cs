namespace Tharn.Net;

/// <summary>What a client says. The kind is the first byte of a message.</summary>
public enum ClientPacketContent : byte
{
    Auth = 0,
    Input = 1,
    GameList = 2,
    Ping = 3,
    TharnSelect = 4,
    RuleBookAck = 5,
    InitialGameStateRequest = 6,
    InitialGameStateAcknowledge = 7,
}

/// <summary>What a server says.</summary>
public enum ServerPacketContent : byte
{
    Auth = 0,
    RuleBook = 1,
    GameState = 2,
    GameList = 3,
    Ping = 4,
    GameStateDelta = 5,
    RuleBookDelta = 6,
}

/// <summary>
/// A small message: a struct that knows its kind and writes its fields. Beside it stands a static <c>Read</c> for what follows the kind.
/// Rule books and world states are too large for this: see <see cref="IMessageSerializer"/>.
/// </summary>
public interface IMessage
{
    static abstract byte Kind { get; }

    void Write(BitPacker packer);
}

public static class MessageExtensions
{
    private const int KindBits = 8;

    public static void PackMessage<T>(this BitPacker packer, in T message)
        where T : struct, IMessage
    {
        packer.PackByte(T.Kind, KindBits);
        message.Write(packer);
    }

    /// <summary>Starts to read a message.</summary>
    public static byte RevealType(this BitUnpacker unpacker, in PeerMessage message)
    {
        unpacker.Reset(message.Buffer, message.Start, message.Length);
        return unpacker.UnpackByte(KindBits);
    }
}
