using VX.Common.Extensions;

namespace VX.ResourceSystem;

/// <summary>A file of which no more is known than its address: the path is its key, the parameter "hashCode" its version.</summary>
public sealed class ExternalContent : CustomLoadableContent
{
    public ExternalContent(string downloadUrl)
        : this(Parse(downloadUrl))
    {
    }

    private ExternalContent((string Url, string Key, string? HashCode) address)
        : base(address.Key, address.Url, address.HashCode)
    {
    }

    private static (string Url, string Key, string? HashCode) Parse(string url)
    {
        try
        {
            var uri = new Uri(url);
            var path = Uri.UnescapeDataString(uri.AbsolutePath);
            return (url, path.StartsWith('/') ? path[1..] : path, uri.GetUrlParam(HashCodeParam));
        }
        catch (Exception exception)
        {
            throw new UriFormatException($"Can't get url path and version code from url '{url}' : {exception.Message}", exception);
        }
    }
}
