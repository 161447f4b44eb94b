namespace VX.ResourceSystem;

public static class UrlUtils
{
    /// <summary>Both with one slash between them; doubled slashes of the path become single ones.</summary>
    public static string Concatenate(string? host, string? path)
    {
        host = (host ?? "").TrimEnd('/');
        path = (path ?? "").TrimStart('/');
        return host.Length == 0 && path.Length == 0 ? "" : host + "/" + path.Replace("///", "/").Replace("//", "/");
    }
}
