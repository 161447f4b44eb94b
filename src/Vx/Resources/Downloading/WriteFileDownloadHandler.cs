/*
 * Room is taken by filling the file with zeros, first for the size expected at construction and
 * again if the server announces more. Received bytes then overwrite the zeros from the start, and
 * CompleteContent cuts off what is left of them.
 */
using VX.Common.Net;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>Writes an answer into a file whose room it takes first, so that a full disk shows before the bytes come.</summary>
public sealed class WriteFileDownloadHandler : DownloadHandler
{
    private const int BlockSize = 1048576;

    private readonly Func<long, bool>? _checkFreeSpaceFunc;
    private readonly FileStream _file;

    public WriteFileDownloadHandler(string path, long size, Func<long, bool>? checkFreeSpaceFunc)
    {
        _checkFreeSpaceFunc = checkFreeSpaceFunc;
        _file = FileTools.CreateStreamWriter(path, FileMode.Create, bufferSize: 0);
        try
        {
            AllocateDiskSpace(size);
        }
        catch
        {
            // A constructor that throws leaves the caller nothing to dispose, so the file is
            // closed here.
            _file.Dispose();
            throw;
        }
    }

    public long TotalBytesToReceive { get; private set; }

    public long BytesReceived { get; private set; }

    public override void ReceiveContentLength(long length)
    {
        // Must come before the first data, because allocating writes from the current position and
        // then rewinds to the start.
        if (length > TotalBytesToReceive) AllocateDiskSpace(length);
    }

    public override void ReceiveData(ReadOnlySpan<byte> data)
    {
        _file.Write(data);
        BytesReceived += data.Length;
    }

    /// <summary>The server sent less than was expected: the file ends where its bytes do.</summary>
    public override void CompleteContent()
    {
        _file.SetLength(BytesReceived);
        if (BytesReceived == 0) throw new HttpRequestException("EngineWebRequest finished without error, but downloaded file is empty.");
    }

    public override void Dispose()
    {
        _file.Dispose();
        base.Dispose();
    }

    private void AllocateDiskSpace(long size)
    {
        if (_checkFreeSpaceFunc?.Invoke(size) == false) throw new IOException("Not enough space");

        TotalBytesToReceive = Math.Max(size, 0);
        // For 2,621,440 bytes this writes two full blocks and one of 524,288. A size of zero or
        // less writes nothing.
        var block = new byte[Math.Min(TotalBytesToReceive, BlockSize)];
        for (var left = TotalBytesToReceive; left > 0; left -= block.Length)
            _file.Write(block.AsSpan(0, (int)Math.Min(left, block.Length)));

        _file.Position = 0;
    }
}
