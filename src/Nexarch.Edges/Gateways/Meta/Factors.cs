using Nexarch.Common;

namespace Nexarch.Gateway.Client.Domain.Model.Auth;

// Not records where a value is a credential: those print their values.

/// <summary>Proves that a player plays on the same installation as before.</summary>
public sealed class InstallToken(string value)
{
    public string Value { get; } = value;

    public override string ToString() => "InstallToken:Value=***";
}

/// <summary>What a sign-in with Google gave the client.</summary>
public sealed class GoogleIdToken(string value)
{
    public string Value { get; } = value;

    public override string ToString() => "GoogleIdToken:Value=***";
}

/// <summary>As <see cref="GoogleIdToken"/>, for the backend to exchange at Google itself.</summary>
public sealed class GoogleOAuthCode(string value)
{
    public string Value { get; } = value;
}

/// <summary>The signed identity that the platform's game service gives out.</summary>
public sealed class GameCenterAuthData(
    string publicKeyUrl, string playerId, string bundleId, ulong timestamp, string saltBase64, string signatureBase64)
{
    public string PublicKeyUrl { get; } = Ensure.NotNull(publicKeyUrl, nameof(publicKeyUrl));

    public string PlayerId { get; } = Ensure.NotNull(playerId, nameof(playerId));

    public string BundleId { get; } = Ensure.NotNull(bundleId, nameof(bundleId));

    public ulong Timestamp { get; } = timestamp;

    public string SaltBase64 { get; } = Ensure.NotNull(saltBase64, nameof(saltBase64));

    public string SignatureBase64 { get; } = Ensure.NotNull(signatureBase64, nameof(signatureBase64));

    public override string ToString() =>
        $"GameCenterAuthData:PublicKeyUrl={PublicKeyUrl},PlayerId={PlayerId},BundleId={BundleId},Timestamp={Timestamp},"
        + "SaltBase64=***,SignatureBase64=***";
}

/// <summary>By what a player shows who they are; also which of that an answer means.</summary>
public sealed class Factors
{
    public Option<InstallToken> InstallToken { get; set; }

    public Option<GoogleIdToken> GoogleIdToken { get; set; }

    public Option<GoogleOAuthCode> GoogleOAuthCode { get; set; }

    public Option<GameCenterAuthData> GameCenterAuthData { get; set; }

    public override string ToString() => $"{InstallToken},{GoogleIdToken},{GoogleOAuthCode},{GameCenterAuthData}";
}

/// <summary>By what else the backend knows a player. The install token is the one to use from now on.</summary>
public sealed class BoundFactors(Option<InstallToken> installToken, bool googleId, bool gameCenterId)
{
    public Option<InstallToken> InstallToken { get; } = installToken;

    public bool GoogleId { get; } = googleId;

    public bool GameCenterId { get; } = gameCenterId;
}
