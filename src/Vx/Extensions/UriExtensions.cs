namespace VX.Common.Extensions;

public static class UriExtensions
{
    /// <summary>The value of a query parameter as it stands in the address, not unescaped; null where there is none.</summary>
    public static string? GetUrlParam(this Uri uri, string paramKey)
    {
        var query = uri.Query;
        if (query.StartsWith('?')) query = query[1..];
        foreach (var piece in query.Split('&'))
        {
            var parts = piece.Split('=');
            if (parts.Length >= 2 && parts[0] == paramKey) return parts[1];
        }

        return null;
    }

    public static bool ContainsUrlParam(this Uri uri, string paramKey) => !string.IsNullOrEmpty(uri.GetUrlParam(paramKey));
}
