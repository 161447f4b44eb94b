using System.Net;
using System.Text;
using System.Xml;
using System.Xml.Serialization;
using VX.Common.Extensions;
using VX.Common.Utils;

namespace VX.Common.Net;

/// <summary>
/// One HTTP transfer. Add callbacks, call <see cref="SendData"/>, and read what came back from the client that they receive. They run
/// on the main thread when the transfer was started there.
/// </summary>
public class NetClient
{
    public const int TimeoutDefault = 5000;
    public const int ConnectionLimit = 20;

    private const int BufferSize = 81920;

    private static readonly HttpClient Http = new(new SocketsHttpHandler { MaxConnectionsPerServer = ConnectionLimit })
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
    };

    private readonly Uri _uri;
    private object? _externalData;
    private HttpStatusCode? _status;

    public NetClient(NetRequestData requestData)
    {
        RequestData = requestData;
        _uri = new Uri(requestData.Url);
    }

    public NetClient(string url, IReadOnlyDictionary<string, string>? headers = null)
        : this(NetRequestData.Get(url, headers))
    {
    }

    public NetClient(string url, WebForm? form)
        : this(NetRequestData.Post(url, form))
    {
    }

    public NetClient(string url, byte[]? postData, IReadOnlyDictionary<string, string>? headers = null)
        : this(NetRequestData.Post(url, postData, headers))
    {
    }

    /// <summary>Milliseconds without an answer or without further bytes.</summary>
    public int Timeout { get; set; } = TimeoutDefault;

    public string? UserAgent { get; set; }

    public NetRequestData RequestData { get; }

    public Action<NetClient>? OnSuccessful { get; set; }

    public Action<NetClient>? OnError { get; set; }

    public Action<NetClient>? OnProgress { get; set; }

    public string Url => _uri.OriginalString;

    /// <summary>Percent of the answer that is here.</summary>
    public int Progress { get; private set; }

    /// <summary>Bytes of the whole answer, where the server tells.</summary>
    public long Total { get; private set; }

    /// <summary>The answer, when there was no error.</summary>
    public byte[]? Bytes { get; private set; }

    public string Text => Bytes == null ? "" : Encoding.UTF8.GetString(Bytes);

    public object? UserState { get; private set; }

    public Exception? Error { get; private set; }

    /// <summary>200 where nothing was answered: look at <see cref="Error"/>.</summary>
    public HttpStatusCode StatusCode => _status ?? HttpStatusCode.OK;

    public string StatusDescription { get; private set; } = "";

    /// <summary>Starts the transfer and returns at once.</summary>
    public virtual void SendData(object? userToken = null) => _ = TransferAsync(userToken);

    public void SaveResponse(string path) => FileTools.WriteAllBytes(path, Bytes);

    public void SetExternalData(object? value) => _externalData = value;

    public T? GetExternalData<T>() => (T?)_externalData;

    public T? DeserializeXML<T>()
        where T : class => DeserializeXML<T>(Text);

    /// <summary>None when the document is of something else.</summary>
    public static T? DeserializeXML<T>(string text)
        where T : class
    {
        using var reader = XmlReader.Create(new StringReader(text));
        var serializer = new XmlSerializer(typeof(T));
        return serializer.CanDeserialize(reader) ? serializer.Deserialize(reader) as T : null;
    }

    /// <summary>Takes the answer's bytes as they come.</summary>
    protected virtual async Task<byte[]?> ReadAsync(HttpResponseMessage response, Action<int> received, CancellationToken cancellation)
    {
        using var stream = await response.Content.ReadAsStreamAsync(cancellation);
        using var answer = new MemoryStream();
        var buffer = new byte[BufferSize];
        int read;
        while ((read = await stream.ReadAsync(buffer, cancellation)) > 0)
        {
            answer.Write(buffer, 0, read);
            received(read);
        }

        return answer.ToArray();
    }

    private async Task TransferAsync(object? userToken)
    {
        (UserState, Error, Bytes, _status, StatusDescription) = (userToken, null, null, null, "");
        using var silence = new CancellationTokenSource();
        try
        {
            silence.CancelAfter(Timeout);
            using var request = CreateRequest();
            using var response = await Http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token);
            (_status, StatusDescription) = (response.StatusCode, response.ReasonPhrase ?? "");
            response.EnsureSuccessStatusCode();
            Total = response.Content.Headers.ContentLength ?? 0;
            long here = 0;
            Bytes = await ReadAsync(
                response,
                read =>
                {
                    silence.CancelAfter(Timeout);
                    here += read;
                    Progress = Total > 0 ? (int)(here * 100 / Total) : 0;
                    OnProgress.InvokeSafe(this);
                },
                silence.Token);
        }
        catch (OperationCanceledException exception) when (silence.IsCancellationRequested)
        {
            Error = new TimeoutException($"No answer from {_uri.Host} within {Timeout} ms", exception);
        }
        catch (Exception exception)
        {
            Error = exception;
        }

        (Error == null ? OnSuccessful : OnError).InvokeSafe(this);
    }

    private HttpRequestMessage CreateRequest()
    {
        var request = new HttpRequestMessage(new HttpMethod(RequestData.Method), _uri);
        if (RequestData.PostData != null)
        {
            request.Content = new ByteArrayContent(RequestData.PostData);
        }

        foreach (var (name, value) in RequestData.Headers)
        {
            // Who asks is for the client to say, not for the request's data.
            var isUserAgent = name.Equals("User-Agent", StringComparison.OrdinalIgnoreCase);
            if (!isUserAgent && !request.Headers.TryAddWithoutValidation(name, value))
            {
                request.Content?.Headers.TryAddWithoutValidation(name, value);
            }
        }

        if (!string.IsNullOrEmpty(UserAgent))
        {
            request.Headers.TryAddWithoutValidation("User-Agent", UserAgent);
        }

        return request;
    }
}
