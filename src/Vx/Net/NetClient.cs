/*
 * Sends an HTTP request built from request data, gathers the answer in memory and hands the client
 * itself to a success or error callback. SendData builds the request and passes it to the base
 * class, which runs the transfer and calls back into OnProgressChanged and OnCompleted.
 * OnCompleted stores the result and the bytes, from which Text, Error and UserState are then read.
 * A second transfer on the same client uses the same fields, so start it only after the first has
 * completed.
 */
using System.ComponentModel;
using System.Net;
using System.Text;
using System.Xml;
using System.Xml.Serialization;
using VX.Common.Extensions;
using VX.Common.Utils;

namespace VX.Common.Net;

/// <summary>
/// One HTTP transfer. Add callbacks, call <see cref="SendData(object)"/>, and read what came back from the client that they receive.
/// They run on the main thread when the transfer was started there.
/// </summary>
public class NetClient : HttpTransfer
{
    /// <summary>
    /// Milliseconds of silence, not of the whole transfer: the base class restarts the count with
    /// every block that arrives.
    /// </summary>
    public const int TimeoutDefault = 5000;

    private NetUri _uri;
    private object? _externalData;
    /// <summary>
    /// Stays null in a subclass that starts its transfer with a target of its own, as
    /// NetClientDownload does.
    /// </summary>
    private BufferDownloadHandler? _answer;

    public NetClient(NetRequestData requestData)
    {
        RequestData = requestData;
        Timeout = TimeoutDefault;
        _uri = new NetUri(requestData.Url);
    }

    public NetClient(string url, IReadOnlyDictionary<string, string>? headers = null)
        : this(NetRequestData.Get(url, headers))
    {
    }

    public NetClient(string url, string? postData, IReadOnlyDictionary<string, string>? headers = null)
        : this(NetRequestData.Post(url, postData, headers))
    {
    }

    public NetClient(
        string url, IReadOnlyDictionary<string, string>? postData, IReadOnlyDictionary<string, string>? headers)
        : this(NetRequestData.Post(url, postData, headers))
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

    public string? UserAgent { get; set; }

    public NetRequestData RequestData { get; }

    public string Method
    {
        get => RequestData.Method;
        set => RequestData.Method = value;
    }

    public Action<NetClient>? OnSuccessful { get; set; }

    public Action<NetClient>? OnError { get; set; }

    public Action<NetClient>? OnProgress { get; set; }

    public string Url => _uri.OriginalString;

    /// <summary>Percent of the answer that is here.</summary>
    public int Progress => Total > 0 ? (int)(BytesReceived * 100 / Total) : 0;

    /// <summary>The answer, when there was no error.</summary>
    public byte[]? Bytes { get; private set; }

    /// <summary>
    /// Decoded as UTF-8 whatever charset the server names; empty before completion and after an
    /// error.
    /// </summary>
    public string Text => Bytes == null ? "" : Encoding.UTF8.GetString(Bytes);

    public object? UserState => Result?.UserState;

    public Exception? Error => Result?.Error;

    /// <summary>200 where nothing was answered: look at <see cref="Error"/>.</summary>
    public HttpStatusCode StatusCode => ResponseStatus ?? HttpStatusCode.OK;

    /// <summary>How the last transfer ended.</summary>
    protected AsyncCompletedEventArgs? Result { get; set; }

    /// <summary>Starts the transfer and returns at once.</summary>
    public virtual void SendData(object? userToken = null)
    {
        _answer = new BufferDownloadHandler();
        Start(GetWebRequest(), () => _answer, userToken);
    }

    /// <summary>
    /// The new address stays for later sends and shows in Url, while RequestData keeps the old one.
    /// </summary>
    public void SendData(NetUri uri, object? userToken)
    {
        _uri = uri;
        SendData(userToken);
    }

    public void SaveResponse(string path) => FileTools.WriteAllBytes(path, Bytes);

    public void SetExternalData(object? value) => _externalData = value;

    /// <summary>
    /// A stored value of another type makes the cast throw.
    /// </summary>
    public T? GetExternalData<T>() => (T?)_externalData;

    public T? DeserializeXML<T>()
        where T : class => DeserializeXML<T>(Text);

    /// <summary>None when the document is of something else.</summary>
    public static T? DeserializeXML<T>(string text)
        where T : class
    {
        using var reader = XmlReader.Create(new StringReader(text));
        var serializer = new XmlSerializer(typeof(T));
        // CanDeserialize looks only at the root element. Malformed or empty text throws instead of
        // giving null, which NetClientDownload catches for its own file.
        return serializer.CanDeserialize(reader) ? serializer.Deserialize(reader) as T : null;
    }

    protected virtual HttpRequestMessage GetWebRequest()
    {
        // Built anew for each send, because a request message can be sent only once and the
        // transfer disposes it.
        var request = new HttpRequestMessage(new HttpMethod(RequestData.Method), _uri);
        // Content must be there before the headers: AddHeaders puts those that a request refuses,
        // such as Content-Type, on the content.
        if (RequestData.PostData != null) request.Content = new ByteArrayContent(RequestData.PostData);

        request.AddHeaders(RequestData.Headers);
        request.SetUserAgent(UserAgent);
        return request;
    }

    protected override void OnProgressChanged() => OnProgress.InvokeSafe(this);

    protected override void OnCompleted(AsyncCompletedEventArgs result)
    {
        // Result and Bytes are set before the callback, which reads them through this client.
        Result = result;
        Bytes = result.Error == null ? _answer?.Data : null;
        (result.Error == null ? OnSuccessful : OnError).InvokeSafe(this);
    }
}
