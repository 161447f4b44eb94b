namespace Tharn.Net;

/// <param name="TimeS">The client's own clock; the answer brings it back.</param>
public readonly record struct PingRequest(float TimeS) : IMessage
{
    public static byte Kind => (byte)ClientPacketContent.Ping;

    public static PingRequest Read(BitUnpacker unpacker) => new(unpacker.UnpackFloat());

    public void Write(BitPacker packer) => packer.PackFloat(TimeS);
}

/// <param name="ServerSimTime">Seconds of simulation in the client's match; 0 while it is in none.</param>
public readonly record struct PingResponse(float ClientTime, float ServerSimTime, bool IsAuthenticated) : IMessage
{
    public const int MaxSize = 10;

    public static byte Kind => (byte)ServerPacketContent.Ping;

    public static PingResponse Read(BitUnpacker unpacker)
    {
        var clientTime = unpacker.UnpackFloat();
        var simTime = unpacker.UnpackFloat();
        return new PingResponse(clientTime, simTime, unpacker.UnpackBool());
    }

    public void Write(BitPacker packer)
    {
        packer.PackFloat(ClientTime);
        packer.PackFloat(ServerSimTime);
        packer.PackBool(IsAuthenticated);
    }
}
