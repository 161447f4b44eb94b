/*
 * Checks the arguments before touching a stream, then either finishes the transfer or throws. The
 * short ReadFully fills a whole buffer through the ranged one.
 */
namespace VX.Common.Utils;

/// <summary>Reads and copies that do all of it or fail.</summary>
public static class StreamUtils
{
    private const int SmallestBuffer = 128;

    public static void ReadFully(Stream stream, byte[] buffer)
    {
        ArgumentNullException.ThrowIfNull(buffer);
        ReadFully(stream, buffer, 0, buffer.Length);
    }

    public static void ReadFully(Stream stream, byte[] buffer, int offset, int count)
    {
        ArgumentNullException.ThrowIfNull(stream);
        ArgumentNullException.ThrowIfNull(buffer);
        if (offset < 0 || offset > buffer.Length) throw new ArgumentOutOfRangeException(nameof(offset));

        // Subtracting avoids the overflow that offset + count could have; the offset check above
        // keeps the difference from going negative.
        if (count < 0 || count > buffer.Length - offset) throw new ArgumentOutOfRangeException(nameof(count));

        // Throws EndOfStreamException if the stream ends before count bytes.
        stream.ReadExactly(buffer, offset, count);
    }

    /// <summary>Copies the rest of the source and flushes the destination. Both stay open.</summary>
    public static void Copy(Stream source, Stream destination, byte[] buffer)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(destination);
        ArgumentNullException.ThrowIfNull(buffer);
        if (buffer.Length < SmallestBuffer) throw new ArgumentException("Buffer is too small", nameof(buffer));

        // Read may return less than the buffer holds, so only the bytes read are written; 0 marks
        // the end.
        int read;
        while ((read = source.Read(buffer, 0, buffer.Length)) > 0) destination.Write(buffer, 0, read);

        destination.Flush();
    }
}
