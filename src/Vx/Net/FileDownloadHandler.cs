using VX.Common.Utils;

namespace VX.Common.Net;

/// <summary>Writes an answer into a new file. What arrived stays there when the transfer breaks off.</summary>
public sealed class FileDownloadHandler : DownloadHandler
{
    private readonly FileStream _file;

    public FileDownloadHandler(string path)
    {
        // Whoever still has the old file open goes on with that one.
        File.Delete(path);
        _file = FileTools.CreateStreamWriter(path, FileMode.Create, bufferSize: 0);
    }

    public override void ReceiveData(ReadOnlySpan<byte> data) => _file.Write(data);

    public override void Dispose()
    {
        _file.Dispose();
        base.Dispose();
    }
}
