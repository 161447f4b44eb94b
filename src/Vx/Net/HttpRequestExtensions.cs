namespace VX.Common.Net;

internal static class HttpRequestExtensions
{
    /// <summary>All but the user agent: who asks is for the client to say, not for the request's data.</summary>
    public static void AddHeaders(this HttpRequestMessage request, IEnumerable<KeyValuePair<string, string>> headers)
    {
        foreach (var (name, value) in headers)
        {
            var isUserAgent = name.Equals("User-Agent", StringComparison.OrdinalIgnoreCase);
            if (!isUserAgent && !request.Headers.TryAddWithoutValidation(name, value))
                request.Content?.Headers.TryAddWithoutValidation(name, value);
        }
    }

    public static void SetUserAgent(this HttpRequestMessage request, string? userAgent)
    {
        if (!string.IsNullOrEmpty(userAgent)) request.Headers.TryAddWithoutValidation("User-Agent", userAgent);
    }
}
