using Engine;
using VX.Common.Net;

namespace VX.ResourceSystem;

/// <summary>
/// Downloads onto small disks: it takes the room for a file before the file comes, and refuses what does not fit. The game itself uses
/// <see cref="NetClientLoader"/>.
/// </summary>
/// <param name="checkFreeSpaceFunc">Whether so many bytes may be taken; absent where any may.</param>
public sealed class EngineWebRequestLoader(short maxAttempts, int connectionTimeout, Func<long, bool>? checkFreeSpaceFunc = null)
    : WebClientLoader(MaxActiveLoadingsByPlatform, maxAttempts, connectionTimeout)
{
    public const short MaxActiveLoadingsByPlatform = 2;

    public static readonly HttpRequestException NoConnectionException = new("No internet connection available.");

    protected override void InitializeRequest(DownloadFileRequest request)
    {
        base.InitializeRequest(request);
        if (Device.Reachability == Reachability.NotReachable)
        {
            request.AttemptsLeft = 0;
            request.DownloadAction = _ => OnAttemptFinished(request, null, NoConnectionException);
        }
    }

    protected override ExWebClient CreateClient(DownloadFileRequest request) =>
        new PreallocatingClient(request.TotalBytesToReceive, checkFreeSpaceFunc);

    private sealed class PreallocatingClient(long size, Func<long, bool>? checkFreeSpaceFunc) : ExWebClient
    {
        protected override DownloadHandler OpenTarget(string path) => new WriteFileDownloadHandler(path, size, checkFreeSpaceFunc);
    }
}
