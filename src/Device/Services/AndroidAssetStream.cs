namespace VX.NativeServices;

/// <summary>The files within the program's package, by their paths.</summary>
public interface IPackedFiles
{
    /// <summary>Null when there is none; otherwise it can be read and sought.</summary>
    Stream? Open(string path);
}

/// <summary>Reads a large file where it lies in the program's package, without a copy of it.</summary>
public sealed class AndroidAssetStream(IPackedFiles files, string path) : Stream
{
    private Stream? _asset = files.Open(path) ?? throw new FileNotFoundException("Failed to open Android asset " + path);

    public override bool CanRead => true;

    public override bool CanSeek => true;

    public override bool CanWrite => false;

    public override long Length => Asset.Length;

    public override long Position
    {
        get => Asset.Position;
        set
        {
            if (value >= Length) throw new ArgumentOutOfRangeException(nameof(value), $"Position must be less than length {Length}");
            Seek(value, SeekOrigin.Begin);
        }
    }

    private Stream Asset => _asset ?? throw new ObjectDisposedException(nameof(AndroidAssetStream));

    public override int Read(byte[] buffer, int offset, int count) => Asset.Read(buffer, offset, count);

    public override long Seek(long offset, SeekOrigin origin) => origin is SeekOrigin.Begin or SeekOrigin.Current or SeekOrigin.End
        ? Asset.Seek(offset, origin)
        : throw new ArgumentException("Invalid SeekOrigin", nameof(origin));

    public override void Flush()
    {
    }

    public override void SetLength(long value) => throw new NotSupportedException("Read-only stream");

    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException("Read-only stream");

    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            _asset?.Dispose();
            _asset = null;
        }

        base.Dispose(disposing);
    }
}
