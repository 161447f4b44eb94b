/*
 * Fetches a URL's bytes while blocking the calling thread, and turns the expected failures into a
 * logged error and null.
 */
using Nexarch.Sandbox;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>Downloads parts of the catalog from wherever the backend has put them.</summary>
public sealed class HttpDownloader : IHttpDownloader
{
    public byte[]? Get(string url)
    {
        try
        {
            using var client = new HttpClient();
            // GetResult rethrows the task's own exception, not an AggregateException, so the
            // filter below can match it.
            return client.GetByteArrayAsync(url).GetAwaiter().GetResult();
        }
        catch (Exception exception)
            when (exception is HttpRequestException or OperationCanceledException or UriFormatException or InvalidOperationException)
        {
            Log.Error($"HttpDownloader: Can't load data by url: '{url}'");
            return null;
        }
    }
}
