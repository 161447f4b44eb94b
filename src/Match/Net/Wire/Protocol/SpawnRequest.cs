namespace Tharn.Net;

/// <summary>A player's wish to enter the fight.</summary>
/// <param name="TharnItemId">The rule-book id of the drop-team member to play.</param>
/// <param name="SpawnPointId">The entity of a capture tower, or 0 for the team's spawn area.</param>
public readonly record struct SpawnRequest(uint TharnItemId, uint SpawnPointId) : IMessage
{
    public static byte Kind => (byte)ClientPacketContent.TharnSelect;

    public static SpawnRequest Read(BitUnpacker unpacker)
    {
        var item = unpacker.UnpackUInt32(32);
        return new SpawnRequest(item, unpacker.UnpackUInt32(32));
    }

    public void Write(BitPacker packer)
    {
        packer.PackUInt32(TharnItemId, 32);
        packer.PackUInt32(SpawnPointId, 32);
    }
}
