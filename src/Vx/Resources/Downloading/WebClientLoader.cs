/*
 * Each attempt gets a new client, whose progress and completion events are tied to the request
 * before the queue starts the download through DownloadAction.
 */
using VX.Common.Net;

namespace VX.ResourceSystem;

/// <summary>Downloads files in one piece: an attempt that breaks off begins anew.</summary>
public class WebClientLoader(short maxRequestsCount, short maxAttempts, int connectionTimeout)
    : QueueRemoteFileLoader(maxRequestsCount, maxAttempts, connectionTimeout)
{
    protected override void InitializeRequest(DownloadFileRequest request)
    {
        var client = CreateClient(request);
        client.Timeout = LongestSilence;
        client.DownloadProgressChanged += () => request.OnProgress(client.Total, client.BytesReceived);
        client.DownloadFileCompleted += result => OnAttemptFinished(request, client.ResponseStatus, result.Error);
        request.DownloadAction = _ => client.DownloadFileAsync(request.Uri, request.LocalTempPath);
    }

    /// <summary>
    /// Subclasses swap the client here to change how the target file is written; timeout and events
    /// are set afterwards by InitializeRequest.
    /// </summary>
    protected virtual ExWebClient CreateClient(DownloadFileRequest request) => new();
}
