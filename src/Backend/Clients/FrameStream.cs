using System.Buffers.Binary;
using Nexarch.Gateways;

namespace Backend.Clients;

/// <summary>
/// A peer's frames, read and written without holding a thread. Memory is taken for what has arrived, not for what is announced.
/// </summary>
internal sealed class FrameStream(Stream stream, int maxLength) : IDisposable
{
    private const int HeaderLength = 4;
    private const int FirstReservation = 4 * 1024;

    private readonly byte[] _header = new byte[HeaderLength];
    private readonly SemaphoreSlim _writing = new(1);

    /// <summary>The next payload; empty for a bare sign of life, null when the peer has closed the connection.</summary>
    public async Task<byte[]?> Read(CancellationToken cancellation)
    {
        if (await stream.ReadAtLeastAsync(_header, HeaderLength, throwOnEndOfStream: false, cancellation) < HeaderLength) return null;

        if (_header.AsSpan().SequenceEqual(FramedConnection.KeepAlive)) return [];

        var length = BinaryPrimitives.ReadUInt32BigEndian(_header);
        if (length > maxLength) throw new InvalidDataException($"A frame of {length} bytes is too big.");

        var payload = new byte[Math.Min(length, FirstReservation)];
        for (var filled = 0; ;)
        {
            await stream.ReadExactlyAsync(payload.AsMemory(filled), cancellation);
            filled = payload.Length;
            if (filled == length) return payload;

            Array.Resize(ref payload, (int)Math.Min(length, 2L * filled));
        }
    }

    public async Task Write(byte[] payload, CancellationToken cancellation)
    {
        var frame = new byte[HeaderLength + payload.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, payload.Length);
        payload.CopyTo(frame, HeaderLength);
        await WriteBytes(frame, cancellation);
    }

    /// <summary>A sign of life, unless something is being written anyway.</summary>
    public void TryWriteKeepAlive()
    {
        if (_writing.CurrentCount > 0)
        {
            _ = WriteBytes(FramedConnection.KeepAlive, default).ContinueWith(
                static written => written.Exception, TaskContinuationOptions.OnlyOnFaulted);
        }
    }

    public void Dispose() => stream.Dispose();

    private async Task WriteBytes(byte[] bytes, CancellationToken cancellation)
    {
        await _writing.WaitAsync(cancellation);
        try
        {
            await stream.WriteAsync(bytes, cancellation);
            await stream.FlushAsync(cancellation);
        }
        finally
        {
            _writing.Release();
        }
    }
}
