using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Protocol;
using Nexarch.Sandbox;

namespace Backend.Players;

/// <summary>A client asked for something that no honest one asks for.</summary>
internal sealed class InvalidRequestException(string message) : NexarchException(message);

/// <summary>
/// Tells clients why they don't get what they asked for. The rules' own words pass; of accidents only the log hears more.
/// </summary>
internal static class ClientErrors
{
    private static readonly ILog Log = LastingLog.Of(typeof(ClientErrors));

    public static readonly Response NotAuthenticated =
        new() { Error = new() { Code = ErrorCodes.NotAuthenticated, Message = "Sign in first." } };

    public static Response.Types.Error Describe(Exception error, Request request)
    {
        if (Refusal.Is(error)) return new() { Code = CodeOf(error), Message = error.Message };

        Log.Error($"A request failed ({request.PayloadCase})", error);
        return new() { Code = ErrorCodes.InternalException, Message = "Something went wrong." };
    }

    private static int CodeOf(Exception error) => error switch
    {
        InvalidRequestException => ErrorCodes.InvalidRequest,
        PlayerNotFoundException => ErrorCodes.PlayerNotFound,
        PurchaseVerificationException => ErrorCodes.PurchaseNotVerified,
        _ => ProtoExceptionSerializer.FindCode(error) ?? ErrorCodes.InternalException,
    };
}
