namespace Session.Models;

/// <summary>Who the player is at the device's own game service.</summary>
/// <param name="IdToken">Proves it to the backend; null once it has run out.</param>
public sealed record PlatformUser(string PlayerId, string DisplayName, string? IdToken)
{
    public override string ToString() => $"{PlayerId} {DisplayName}";
}

/// <summary>The device's own game service, where there is one.</summary>
public interface IPlatformSignIn
{
    /// <summary>Nobody signs in anywhere before it is.</summary>
    bool IsInitialized { get; }

    /// <summary>Null while nobody is signed in.</summary>
    PlatformUser? CurrentUser { get; }

    /// <summary>Asks the player. Fails with one of the exceptions below, or another one.</summary>
    Task<PlatformUser> SignIn();

    /// <summary>Gets the current user a new token.</summary>
    Task<PlatformUser> Refresh();

    Task SignOut();
}

/// <summary>The player does not want to.</summary>
public sealed class UserCanceledException() : Exception("Canceled by the user");

/// <summary>The game service has refused.</summary>
public sealed class AuthException(int errorCode, string message) : Exception(message)
{
    /// <summary>The player has to do something about it outside the game.</summary>
    public const int NeedsPlayer = -5;

    public const int NotSignedIn = -4;

    public int ErrorCode { get; } = errorCode;
}
