using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Backend.Players;

/// <summary>What a proof is worth.</summary>
/// <param name="AccountId">Null when it proves nothing.</param>
/// <param name="IsExpired">It was good once, so the device can get a new one.</param>
public readonly record struct AccountProof(string? AccountId, bool IsExpired);

/// <summary>
/// Checks the signed tokens by which a device's own accounts sign in. What the token says counts only after its signature.
/// </summary>
public sealed class AccountProofs(BackendSettings settings)
{
    private const int MaxLength = 4096;

    public AccountProof Check(string token)
    {
        try
        {
            if (settings.AccountKey is not { } publicKey || token.Length > MaxLength
                || token.Split('.') is not [var header, var payload, var signature])
            {
                return default;
            }
            using var key = ECDsa.Create();
            key.ImportSubjectPublicKeyInfo(publicKey.Span, out _);
            if (!key.VerifyData(Encoding.ASCII.GetBytes($"{header}.{payload}"), Base64Url.DecodeFromChars(signature),
                HashAlgorithmName.SHA256))
            {
                return default;
            }
            var claims = JsonSerializer.Deserialize<Claims>(Base64Url.DecodeFromChars(payload));
            if (claims is not { sub.Length: > 0 }) return default;
            return DateTimeOffset.UtcNow.ToUnixTimeSeconds() < claims.exp ? new(claims.sub, false) : new(null, true);
        }
        catch (Exception error) when (error is FormatException or JsonException or CryptographicException)
        {
            return default;
        }
    }

    private sealed record Claims(string? sub, long exp);
}
