/*
 * Carries the question for a server's matches and the answer, which Write cuts off at the first
 * match that would take the message over MaxSize.
 */
using System.Text;

namespace Tharn.Net;

/// <summary>Asks for the server's matches.</summary>
public readonly record struct GameListRequest : IMessage
{
    public static byte Kind => (byte)ClientPacketContent.GameList;

    public void Write(BitPacker packer)
    {
    }
}

/// <summary>The server's matches with their players, as many as one message holds.</summary>
public readonly record struct GameListResponse(IReadOnlyList<(string Id, int PlayerCount)> Games) : IMessage
{
    public const int MaxSize = 2048;

    public static byte Kind => (byte)ServerPacketContent.GameList;

    public static GameListResponse Read(BitUnpacker unpacker)
    {
        var games = new List<(string Id, int PlayerCount)>();
        // The kind has to be read before this. Count, id and player count must come in the order
        // and widths that Write uses.
        for (var count = unpacker.UnpackUInt32(32); count > 0; count--)
        {
            var id = unpacker.UnpackString();
            games.Add((id, unpacker.UnpackByte(8)));
        }

        return new GameListResponse(games);
    }

    public void Write(BitPacker packer)
    {
        var count = CountFitting();
        packer.PackUInt32((uint)count, 32);
        for (var i = 0; i < count; i++)
        {
            packer.PackString(Games[i].Id);
            packer.PackUInt32((uint)Games[i].PlayerCount, 8);
        }
    }

    private int CountFitting()
    {
        // The kind's byte and the count's four make 5. An id of 36 bytes, if MaxStringBytes allows
        // it, adds 38: 53 matches come to 2019 bytes, and a 54th would make 2057, so 53 is
        // returned.
        var size = 1 + sizeof(uint);
        for (var i = 0; i < Games.Count; i++)
        {
            size += 2 + Math.Min(Encoding.UTF8.GetByteCount(Games[i].Id), BitPacker.MaxStringBytes);
            if (size > MaxSize) return i;
        }

        return Games.Count;
    }
}
