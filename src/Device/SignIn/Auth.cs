using System.Text.Json;
using System.Text.Json.Nodes;
using VX.NativeServices;

namespace VX.Auth;

/// <summary>Signs the player in at the device's game service. Its answers arrive on the thread that the service chooses.</summary>
public sealed class Auth(JniDispatcher device)
{
    private const string Services = "com.velmora.auth.gpgs.GoogleServicesUtils";

    private bool _isSignInKnown;
    private bool _isInstallIdKnown;

    // What a player may be asked to share, by the service that asks.

    public static IReadOnlyList<string> ScopeDefault { get; } = ["openid", "profile"];

    public static IReadOnlyList<string> ScopeEmail { get; } = ["openid", "profile", "email"];

    public static IReadOnlyList<string> ScopeGamesLite { get; } = ["https://www.googleapis.com/auth/games_lite"];

    public static IReadOnlyList<string> ScopeGames { get; } = ["https://www.googleapis.com/auth/games"];

    public static IReadOnlyList<string> ScopeAmazonDefault { get; } = ["profile"];

    public static IReadOnlyList<string> ScopeAmazonAll { get; } = ["profile", "postal_code"];

    public static IReadOnlyList<string> ScopeAmazonUserId { get; } = ["profile:user_id"];

    public LocalUser CurrentUser { get; } = new();

    /// <summary>Who was signed in when the program started last is known again.</summary>
    public bool IsInitialized => _isSignInKnown && _isInstallIdKnown;

    /// <summary>Once, when the game starts.</summary>
    public void Initialize()
    {
        device.Call<object>("com.velmora.auth.PlatformUtils", "setup");
        if (IsSignedIn())
        {
            Ask("signIn", null, new Answer(answer =>
            {
                Bind(answer);
                _isSignInKnown = true;
            }), true);
        }
        else
        {
            _isSignInKnown = true;
        }

        device.Call<object>("com.velmora.auth.InstallId", "getInstallId", new Answer(answer =>
        {
            CurrentUser.InstallId = [.. new[] { "installId",
                "generatedId" }.Select(key => answer is null ? null : LocalUser.Read(answer, key)).OfType<string>().Distinct()];
            if (answer is not null) CurrentUser.AndroidId = LocalUser.Read(answer, "androidId", CurrentUser.AndroidId);
            _isInstallIdKnown = true;
        }));
    }

    public bool IsSignedIn() => device.Call<bool>(Services, "isSignedIn");

    /// <summary>Asks the player.</summary>
    public void SignIn(IReadOnlyList<string> scopes, Action<LocalUser, AuthException?>? callback) =>
        SignIn(scopes, callback, isSilent: false);

    /// <summary>Gets new credentials without a question, with the rights that there are.</summary>
    public void SilentSignIn(Action<LocalUser, AuthException?>? callback) =>
        SignIn(CurrentUser.GpgsCredentials.GrantedScopes, callback, isSilent: true);

    public void SignOut(Action<Exception?>? callback) => Ask("signOut", new Answer(answer =>
    {
        var isDone = IsSuccess(answer);
        if (isDone) CurrentUser.ClearData();
        callback?.Invoke(isDone
            ? null
            : answer is null ? new JsonParsingException() : new InvalidOperationException(ReadError(answer).Message));
    }));

    private static bool IsSuccess(JsonObject? answer) =>
        answer?["success"] is JsonValue value && value.TryGetValue<bool>(out var isSuccess) && isSuccess;

    private static (int Code, string Message) ReadError(JsonObject answer) => answer["error"] is JsonObject error
        ? (error["code"] is JsonValue value && value.TryGetValue<int>(out var code) ? code : AuthException.Unknown,
            LocalUser.Read(error, "message") ?? "Unknown error")
        : (AuthException.Unknown, "Unknown error");

    private void SignIn(IReadOnlyList<string> scopes, Action<LocalUser, AuthException?>? callback, bool isSilent) =>
        Ask("signIn", scopes, new Answer(answer =>
        {
            AuthException? error = null;
            if (answer is null)
            {
                error = new JsonParsingException();
            }
            else if (!Bind(answer))
            {
                var (code, message) = ReadError(answer);
                error = AuthException.Create(code, message);
            }

            callback?.Invoke(CurrentUser, error);
        }), isSilent);

    /// <returns>Somebody is signed in by this answer.</returns>
    private bool Bind(JsonObject? answer)
    {
        if (!IsSuccess(answer) || !answer!.ContainsKey("user")) return false;
        CurrentUser.BindData(answer["user"] as JsonObject);
        return true;
    }

    private void Ask(string method, params object?[] arguments) => device.Call<object>(Services, method, arguments);

    /// <summary>Null for what is no record.</summary>
    private sealed class Answer(Action<JsonObject?> handle) : IJavaCallback
    {
        public void Invoke(object? data = null)
        {
            JsonObject? record = null;
            try
            {
                record = data?.ToString() is { Length: > 0 } text ? JsonNode.Parse(text) as JsonObject : null;
            }
            catch (JsonException)
            {
                // Whoever asked must hear of it, too.
            }

            handle(record);
        }
    }
}
