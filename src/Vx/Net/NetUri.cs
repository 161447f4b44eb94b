namespace VX.Common.Net;

/// <summary>An address, and the names of the file that it ends in.</summary>
public sealed class NetUri(string url) : Uri(url)
{
    /// <summary>Without its extension, but with the query where the address has one.</summary>
    public string FileName { get; } = Path.GetFileNameWithoutExtension(url);

    public string FileFullName => Path.GetFileName(LocalPath);

    public string FileExtension => Path.GetExtension(LocalPath);

    public static bool CheckIsHttpURLValid(string? url) =>
        TryCreate(url, UriKind.Absolute, out var uri) && (uri.Scheme == UriSchemeHttp || uri.Scheme == UriSchemeHttps);

    public override string ToString() => $"NetUri [{OriginalString}]";
}
