using System.Buffers.Text;
using System.Text.Json;

namespace VX.Auth;

/// <summary>What an id token says of itself. Only a backend can tell whether it is genuine.</summary>
/// <param name="Expired">From then on it proves nothing; the year 1970 for a token that does not say.</param>
public readonly record struct GpgsIdTokenData(string Token, DateTime Expired)
{
    public static GpgsIdTokenData? From(LocalUser.GpgsCredentialsData credentials) =>
        credentials.IdToken is { Length: > 0 } token ? new(token, DateTime.UnixEpoch.AddSeconds(ReadExpiry(token))) : null;

    private static double ReadExpiry(string token)
    {
        try
        {
            var payload = token.Contains('.') ? token.Split('.')[1] : token;
            using var claims = JsonDocument.Parse(Base64Url.DecodeFromChars(payload.TrimEnd('=').Replace('+', '-').Replace('/', '_')));
            // Beyond the calendar's end is as good as never.
            return Math.Clamp(
                claims.RootElement.GetProperty("exp").GetDouble(), 0, (DateTime.MaxValue - DateTime.UnixEpoch).TotalSeconds - 1);
        }
        catch (Exception exception)
            when (exception is FormatException or JsonException or KeyNotFoundException or InvalidOperationException)
        {
            return 0;
        }
    }
}
