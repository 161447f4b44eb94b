namespace VX.Common.Net;

/// <summary>Takes the bytes of an answer as they come. It is closed before anybody hears of the transfer's end.</summary>
public abstract class DownloadHandler : IDisposable
{
    /// <summary>Only where the server tells it.</summary>
    public virtual void ReceiveContentLength(long length)
    {
    }

    public abstract void ReceiveData(ReadOnlySpan<byte> data);

    /// <summary>The answer is whole.</summary>
    public virtual void CompleteContent()
    {
    }

    public virtual void Dispose()
    {
    }
}
