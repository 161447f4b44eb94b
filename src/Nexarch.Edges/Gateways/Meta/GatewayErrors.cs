/*
 * Translates error codes of the gateway into exceptions, and registered domain exceptions back
 * into codes. ProtoExceptionSerializer holds one table, filled by its static constructor and
 * searched by code or by type. ToException tries that table first and falls back to a
 * ServerException, which two of the general codes wrap in a more telling exception.
 */
using System.Data;
using Nexarch.Common;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateways;
using Nexarch.Sandbox;

namespace Nexarch.Gateway.Client;

/// <summary>Codes of errors that any request can meet.</summary>
public static class ErrorCodes
{
    public const int InternalException = 1;
    public const int InvalidRequest = 2;
    public const int NotAuthenticated = 3;
    public const int PlayerNotFound = 4;
    public const int PurchaseNotVerified = 99001;
}

/// <summary>The errors that cross the gateway as a code and are exceptions of the domain on both sides.</summary>
public static class ProtoExceptionSerializer
{
    /// <summary>
    /// Initialised before the body of the static constructor runs, which adds to it. Register keeps
    /// types and codes unique, so a search in either direction has at most one hit.
    /// </summary>
    private static readonly List<Entry> ExceptionsMapping = [];

    /// <summary>
    /// Runs before the first use of the class. A duplicate here makes every use fail with a
    /// TypeInitializationException.
    /// </summary>
    static ProtoExceptionSerializer()
    {
        Register<SquadCreationOnCooldownException>(1001);
        Register<SquadNotExistException>(1002);
        Register<PlayerIsNotSquadMemberException>(1003);
        Register<SquadIsFullException>(1004);
        Register<SquadLobbyIdMismatchException>(1005);
        // Registered with a factory because this exception takes the message of the error; those
        // above and below are made without arguments.
        Register(1006, error => new InvalidSquadVersionException(error.Message));
        Register<MatchmakingTicketNotFound>(1007);
        Register<MatchmakingOnCooldownException>(1008);
    }

    /// <summary>Null for an error without an exception of its own.</summary>
    public static NexarchException? TryDeserialize(Protocol.Response.Types.Error error) =>
        ExceptionsMapping.Find(entry => entry.ExceptionCode == error.Code)?.ExceptionFactory(error);

    /// <summary>Null for an exception that crosses without a code of its own.</summary>
    internal static int? FindCode(Exception error) =>
        ExceptionsMapping.Find(entry => entry.DomainExceptionType == error.GetType())?.ExceptionCode;

    /// <summary>
    /// The error is ignored by this factory, so a message sent by the backend does not reach the
    /// exception.
    /// </summary>
    internal static void Register<T>(int code)
        where T : NexarchException, new() => Register(code, _ => new T());

    internal static void Register<T>(int code, Func<Protocol.Response.Types.Error, T> exceptionFactory)
        where T : NexarchException
    {
        var entry = new Entry(typeof(T), code, exceptionFactory);
        // Checked before adding, so a refused entry leaves the table as it was.
        Check(entry);
        ExceptionsMapping.Add(entry);
    }

    private static void Check(Entry newEntry)
    {
        // Registering a new type under 1004, for example, throws because SquadIsFullException has
        // that code; registering SquadIsFullException again throws whatever the code.
        foreach (var entry in ExceptionsMapping)
        {
            if (entry.DomainExceptionType == newEntry.DomainExceptionType)
                throw new ConstraintException($"Duplicate exception type: {newEntry.DomainExceptionType}");

            if (entry.ExceptionCode == newEntry.ExceptionCode)
                throw new ConstraintException($"Duplicate exception code: {newEntry.ExceptionCode}");
        }
    }

    /// <summary>
    /// FindCode compares the type for equality, so an exception derived from a registered one finds
    /// no code.
    /// </summary>
    private sealed record Entry(
        Type DomainExceptionType, int ExceptionCode, Func<Protocol.Response.Types.Error, NexarchException> ExceptionFactory);
}

internal static class ErrorConversions
{
    public static Exception ToException(this Protocol.Response.Types.Error error)
    {
        if (ProtoExceptionSerializer.TryDeserialize(error) is { } known) return known;

        // The Exception text is preferred and Message is used only when that is empty.
        var cause = new ServerException(error.Code, error.Exception.Length > 0 ? error.Exception : error.Message);
        // Code 99001 gives a PurchaseVerificationException around the ServerException, while code
        // 2 gives the ServerException itself.
        return error.Code switch
        {
            ErrorCodes.PurchaseNotVerified => new PurchaseVerificationException(error.Message, cause),
            ErrorCodes.PlayerNotFound => new PlayerNotFoundException(error.Message, cause),
            _ => cause,
        };
    }
}
