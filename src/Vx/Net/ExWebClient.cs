using System.ComponentModel;

namespace VX.Common.Net;

/// <summary>Downloads one address into one file, for callers that need no more than its two events.</summary>
public class ExWebClient(string? userAgent = "") : HttpTransfer
{
    /// <summary>Some servers refuse clients with headers of their own that don't look like a browser.</summary>
    public const string DefaultUserAgent =
        "Mozilla/4.0 (compatible; MSIE 8.0; Windows NT 5.1; Trident/4.0; .NET CLR 2.0.50727; .NET CLR 3.0.04506.648; InfoPath.2)";

    public event Action? DownloadProgressChanged;

    public event Action<AsyncCompletedEventArgs>? DownloadFileCompleted;

    /// <summary>GET unless it is set.</summary>
    public string? Method { get; set; }

    public string? UserAgent { get; set; } = userAgent;

    public Dictionary<string, string> Headers { get; } = [];

    public void DownloadFileAsync(Uri uri, string path, object? userToken = null) =>
        Start(GetWebRequest(uri), () => OpenTarget(path), userToken);

    protected virtual HttpRequestMessage GetWebRequest(Uri uri)
    {
        var request = new HttpRequestMessage(string.IsNullOrEmpty(Method) ? HttpMethod.Get : new HttpMethod(Method), uri);
        request.AddHeaders(Headers);
        request.SetUserAgent(Headers.Count > 0 ? UserAgent ?? DefaultUserAgent : UserAgent);
        return request;
    }

    protected virtual DownloadHandler OpenTarget(string path) => new FileDownloadHandler(path);

    protected override void OnProgressChanged() => DownloadProgressChanged?.Invoke();

    protected override void OnCompleted(AsyncCompletedEventArgs result) => DownloadFileCompleted?.Invoke(result);
}
