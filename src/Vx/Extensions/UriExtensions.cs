namespace VX.Common.Extensions;

/// <summary>Reads the query of an address.</summary>
public static class UriExtensions
{
    /// <summary>The first value under exactly this name, as it is written in the address; none when there is none.</summary>
    public static string? GetUrlParam(this Uri uri, string paramKey)
    {
        var query = uri.Query;
        foreach (var piece in (query.StartsWith('?') ? query[1..] : query).Split('&'))
        {
            if (piece.Split('=') is [var name, var value, ..] && name == paramKey)
            {
                return value;
            }
        }

        return null;
    }

    public static bool ContainsUrlParam(this Uri uri, string paramKey) => !string.IsNullOrEmpty(uri.GetUrlParam(paramKey));
}
