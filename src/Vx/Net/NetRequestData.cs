using System.Text;

namespace VX.Common.Net;

/// <summary>One HTTP request: where to, how and with what.</summary>
public sealed class NetRequestData(string url, string method, IReadOnlyDictionary<string, string>? headers = null)
{
    public string Url { get; set; } = url;

    public string Method { get; set; } = method;

    /// <summary>Tells what the body is; the request's own content type comes from the headers.</summary>
    public string? ContentType { get; set; }

    public IReadOnlyDictionary<string, string> Headers { get; set; } = headers ?? new Dictionary<string, string>();

    public byte[]? PostData { get; set; }

    public string? PostDataString => PostData == null ? null : Encoding.UTF8.GetString(PostData);

    public static NetRequestData Get(string url, IReadOnlyDictionary<string, string>? headers = null) => new(url, "GET", headers);

    /// <summary>Without a body it is a GET; an empty one still makes a POST.</summary>
    public static NetRequestData Post(string url, byte[]? postData, IReadOnlyDictionary<string, string>? headers = null) =>
        postData == null
            ? Get(url, headers)
            : new NetRequestData(url, "POST", headers) { PostData = postData, ContentType = "application/octet-stream" };

    public static NetRequestData Post(string url, string? postData, IReadOnlyDictionary<string, string>? headers = null) =>
        Post(url, string.IsNullOrEmpty(postData) ? null : Encoding.UTF8.GetBytes(postData), headers);

    /// <summary>As names and values of a simple form.</summary>
    public static NetRequestData Post(
        string url, IReadOnlyDictionary<string, string>? postData, IReadOnlyDictionary<string, string>? headers = null)
    {
        var fields = postData?.Select(static field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}");
        return Post(url, fields == null ? null : string.Join('&', fields), headers);
    }

    public static NetRequestData Post(string url, WebForm? form) => Post(url, form?.Data, form?.Headers);
}
