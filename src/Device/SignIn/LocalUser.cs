using System.Text.Json.Nodes;
using VX.NativeServices;

namespace VX.Auth;

/// <summary>Who is signed in at the device's game service. There is one for a client, and each answer of the service updates it.</summary>
public sealed class LocalUser
{
    /// <summary>What a sign-in gave: the token proves to a backend who the player is.</summary>
    public sealed record GpgsCredentialsData(string? AuthCode = null, string? IdToken = null)
    {
        public IReadOnlyList<string> GrantedScopes { get; init; } = [];

        /// <summary>Tokens run out: fetches new ones without a question, with the rights that there are.</summary>
        public static void Update(Auth auth, Action<GpgsCredentialsData>? completionHandler, Action<Exception>? errorHandler) =>
            auth.SilentSignIn((user, error) =>
            {
                if (error is not null) errorHandler?.Invoke(error);
                else if (user.GpgsCredentials is { AuthCode: null, IdToken: null })
                    errorHandler?.Invoke(new InvalidOperationException("GPGS credentials is empty"));
                else completionHandler?.Invoke(user.GpgsCredentials);
            });
    }

    public sealed record AmznCredentialsData(string? AuthCode, string? AccessToken);

    /// <summary>What the game service of another platform signs for a player.</summary>
    public sealed record GcCredentialsData(string PublicKeyUrl, string Signature, string Salt, int Timestamp);

    /// <summary>Something about him is not as it was.</summary>
    public event Action? DataChanged;

    public string? SocialId { get; private set; }

    public string? Name { get; private set; }

    public string? Email { get; private set; }

    public Uri? PhotoUri { get; private set; }

    public string? RealName { get; private set; }

    public string? PlayerId { get; private set; }

    public string? GameId { get; private set; }

    public string? DisplayName { get; private set; }

    /// <summary>What this installation is called; it stays when he signs out.</summary>
    public IReadOnlyList<string> InstallId { get; internal set; } = [];

    public string? AndroidId { get; internal set; }

    public GpgsCredentialsData GpgsCredentials { get; private set; } = new();

    public AmznCredentialsData? AmazonCredentials { get; private set; }

    /// <summary>Takes what the record has. A key that it lacks changes nothing, an empty one clears.</summary>
    public void BindData(JsonObject? data)
    {
        if (data is null) return;
        var before = Describe();
        SocialId = Read(data, "id", SocialId);
        Name = Read(data, "name", Name);
        Email = Read(data, "email", Email);
        if (data.ContainsKey("photo")) PhotoUri = Uri.TryCreate(Read(data, "photo"), UriKind.Absolute, out var photo) ? photo : null;
        RealName = Read(data, "realName", RealName);
        PlayerId = Read(data, "playerId", PlayerId);
        GameId = Read(data, "gameId", GameId);
        DisplayName = Read(data, "displayName", DisplayName);
        if (data["credentials"] is JsonObject google)
        {
            var scopes = (google["scopes"] as JsonArray)?.Select(scope => scope?.ToString() ?? "");
            GpgsCredentials = new(Read(google, "authCode"), Read(google, "idToken")) { GrantedScopes = [.. scopes ?? []] };
        }

        if (data["amznCredentials"] is JsonObject amazon) AmazonCredentials = new(Read(amazon, "authCode"), Read(amazon, "accessToken"));
        if (before != Describe()) DataChanged?.Invoke();
    }

    /// <summary>This platform has no such service, and says so.</summary>
    public static void GetGcCredentialsData(Action<GcCredentialsData?, AuthException>? callback, GcCredentialsTarget credentialsTarget) =>
        callback?.Invoke(null, new AuthException(-4, "Not implemented for current platform"));

    public void ClearData()
    {
        if (SocialId is null && Name is null && Email is null) return;
        (SocialId, Name, Email, PhotoUri) = (null, null, null, null);
        (GpgsCredentials, AmazonCredentials) = (new(), null);
        DataChanged?.Invoke();
    }

    internal static string? Read(JsonObject data, string key, string? old = null) =>
        data.TryGetPropertyValue(key, out var value) ? value?.ToString() : old;

    private string Describe() => JavaJson.Write(this);
}

/// <summary>By which of his ids a player is known there.</summary>
public enum GcCredentialsTarget
{
    ForPlayerId = 1,
    ForTeamId = 2,
}
