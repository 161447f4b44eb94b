namespace VX.Common.Net;

/// <summary>Keeps a short answer in memory.</summary>
public sealed class BufferDownloadHandler : DownloadHandler
{
    private readonly MemoryStream _buffer = new();

    public byte[] Data => _buffer.ToArray();

    public override void ReceiveData(ReadOnlySpan<byte> data) => _buffer.Write(data);
}
