using Nexarch.Gateways;

namespace Nexarch.GameGateway.Client.Exceptions;

/// <summary>Matchmaking has given up the members of the game.</summary>
public sealed class InvalidMatchmakingMembersStateException(string message) : ServerException(Code, message)
{
    public const int Code = 5003;
}

/// <summary>The backend can't send players to the address of this game server.</summary>
public sealed class InvalidClientEndpointException(string message) : ServerException(Code, message)
{
    public const int Code = 5004;
}

/// <summary>Base of the reasons to reject a game that the backend tells apart.</summary>
public abstract class ErrorCodeException : Exception
{
    public abstract int ErrorCode { get; }
}
