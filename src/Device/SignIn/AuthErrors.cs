namespace VX.Auth;

/// <summary>The device's game service has refused, and says by number why.</summary>
public class AuthException(int errorCode, string message) : Exception($"Code {errorCode}: {message}")
{
    public const int Unknown = -1;

    public int ErrorCode => errorCode;

    public static AuthException Create(int code, string message) =>
        code is 16 or 12501 or UserCanceledException.Code ? new UserCanceledException() : new AuthException(code, message);
}

/// <summary>The player does not want to.</summary>
public sealed class UserCanceledException() : AuthException(Code, "Operation was canceled by user")
{
    public const int Code = -2;
}

/// <summary>The service gave no answer that can be read.</summary>
public sealed class JsonParsingException() : AuthException(-3, "Json parsing error");
