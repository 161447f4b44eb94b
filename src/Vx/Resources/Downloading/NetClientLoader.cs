using VX.Common.Net;

namespace VX.ResourceSystem;

/// <summary>Downloads files that may be large over lines that may break: each attempt, also after a new start, goes on where the last
/// one ended.</summary>
public sealed class NetClientLoader(short maxRequestsCount, short maxAttempts, int connectionTimeout)
    : QueueRemoteFileLoader(maxRequestsCount, maxAttempts, connectionTimeout)
{
    /// <summary>Ends all downloads; their parts stay for the next ones.</summary>
    public CancellationToken Stop { get; init; }

    protected override void InitializeRequest(DownloadFileRequest request)
    {
        var client = new NetClientDownload(request.Uri.AbsoluteUri, request.LocalTempPath)
        {
            Timeout = LongestSilence,
            Limit = request.Size > 0 ? request.Size : long.MaxValue,
            Stop = Stop,
        };
        client.OnProgress += _ => request.OnProgress(client.Total, client.BytesReceived);
        client.OnSuccessful += Finish;
        client.OnError += Finish;
        request.DownloadAction = _ => client.SendData();

        void Finish(NetClient _) => OnAttemptFinished(request, client.ResponseStatus, client.Error);
    }
}
