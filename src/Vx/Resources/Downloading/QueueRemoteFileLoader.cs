using Engine;
using System.Net;
using VX.Common.Extensions;
using VX.Common.Net;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// What all loaders of remote files share: a queue, so many downloads at once, several attempts for each, and a temporary file that
/// becomes the real one only when it is whole and checked. The loaders differ in how one attempt is made.
/// </summary>
public abstract class QueueRemoteFileLoader(short maxRequestsCount, short maxAttempts, int connectionTimeout) : IFileLoader
{
    /// <summary>Tells statistics that something went wrong before a server could answer.</summary>
    private const int NoStatus = 303;

    private readonly Lock _lock = new();
    private readonly Queue<DownloadFileRequest> _queue = new();
    private readonly HashSet<DownloadFileRequest> _activeRequests = [];

    /// <summary>Raised after every attempt, where it ended.</summary>
    public event Action<DownloadResult>? DownloadComplete;

    public short MaxRequestsCount { get; } = maxRequestsCount;

    public short MaxAttempts { get; } = maxAttempts;

    /// <summary>Milliseconds.</summary>
    public int ConnectionTimeout { get; } = connectionTimeout;

    /// <summary>How long a download may be silent before its attempt counts as failed.</summary>
    protected int LongestSilence => (int)Math.Min(ConnectionTimeout * 1.2, int.MaxValue);

    public virtual DownloadFileRequest? LoadFile(
        string url, string path, OnProgress onProgress, OnResponse onResponse, Func<string, Exception?>? checkHash, long size)
    {
        if (!NetUri.CheckIsHttpURLValid(url))
        {
            onResponse.Call(new UriFormatException($"Invalid http(s) URI format: '{url}'"));
            return null;
        }

        var request = new DownloadFileRequest(new Uri(url), path, onProgress, onResponse, MaxAttempts, checkHash, size);
        lock (_lock)
        {
            _queue.Enqueue(request);
        }

        ProcessNextRequest();
        return request;
    }

    /// <summary>Sets the request's action to one attempt, which ends in <see cref="OnAttemptFinished"/>.</summary>
    protected abstract void InitializeRequest(DownloadFileRequest request);

    /// <param name="error">None when the temporary file is whole.</param>
    protected void OnAttemptFinished(DownloadFileRequest request, HttpStatusCode? status, Exception? error)
    {
        request.OnAttemptFinish();
        var code = (int?)status ?? NoStatus;
        if (error is TimeoutException)
        {
            code = (int)HttpStatusCode.RequestTimeout;
            error = new TimeoutException($"Custom timeout exceeded: {LongestSilence}ms", error);
        }

        if (error == null) request.CheckHash(out error);

        DownloadComplete.InvokeSafe(new DownloadResult(request.Uri, request.LocalPath, code, request.Duration, error));
        if (error == null)
        {
            try
            {
                FileTools.CreateDirectory(Path.GetDirectoryName(request.LocalPath));
                File.Move(request.LocalTempPath, request.LocalPath, overwrite: true);
            }
            catch (Exception exception)
            {
                request.AttemptsLeft = 0;
                error = exception;
            }
        }

        if (error == null)
        {
            Release(request);
            request.OnResponse.Call();
        }
        else
        {
            OnDownloadFailed(request, error);
        }
    }

    private void ProcessNextRequest()
    {
        DownloadFileRequest? next;
        lock (_lock)
        {
            if (_activeRequests.Count >= MaxRequestsCount || !_queue.TryDequeue(out next)) return;

            _activeRequests.Add(next);
        }

        ProcessRequest(next);
    }

    private void ProcessRequest(DownloadFileRequest request)
    {
        request.AttemptsLeft--;
        try
        {
            FileTools.CreateDirectory(Path.GetDirectoryName(request.LocalTempPath));
            InitializeRequest(request);
            request.Process();
        }
        catch (Exception exception)
        {
            OnAttemptFinished(request, null, exception);
        }
    }

    private void OnDownloadFailed(DownloadFileRequest request, Exception error)
    {
        if (error is IOException or OperationCanceledException)
        {
            // The disk is full or closed to us, or nobody wants the file any more: it will be so the next time too.
            request.AttemptsLeft = 0;
        }

        request.OnProgress(request.TotalBytesToReceive, 0);
        if (request.AttemptsLeft > 0)
        {
            ProcessRequest(request);
            return;
        }

        try
        {
            FileTools.DeleteFile(request.LocalTempPath);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"{request.LocalTempPath} stays: {exception.Message}");
        }

        Release(request);
        request.OnResponse.Call(error);
    }

    private void Release(DownloadFileRequest request)
    {
        lock (_lock)
        {
            _activeRequests.Remove(request);
        }

        ProcessNextRequest();
    }

    /// <summary>How one attempt went.</summary>
    /// <param name="Duration">Milliseconds.</param>
    public sealed record DownloadResult(Uri Uri, string LocalPath, int StatusCode, long Duration, Exception? Error)
    {
        public string Key => Path.GetFileNameWithoutExtension(LocalPath);
    }
}
