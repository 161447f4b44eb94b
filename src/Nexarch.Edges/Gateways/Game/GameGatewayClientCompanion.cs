/*
 * Sends a request under a fresh id and sorts the answer by its case: a success is returned, an
 * error is thrown as a ServerException, and an answer with neither is an ArgumentException.
 */
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateways;
using Nexarch.Infrastructure;

namespace Nexarch.GameGateway.Client;

/// <summary>Turns the answers of the backend into results and exceptions.</summary>
public static class GameGatewayClientCompanion
{
    /// <summary>
    /// Applies wherever the caller passes no timeout, as GameGatewayApi does.
    /// </summary>
    private static readonly TimeSpan DefaultTimeout = TimeSpan.FromSeconds(30);

    public static async Task<Protocol.Response.Types.Success> DoRequest(
        this IGameGatewayClient client, Protocol.Request request, TimeSpan? timeout = null)
    {
        var response = await client.Handle(RequestId.Generate(), request, timeout ?? DefaultTimeout).ConfigureAwait(false);
        return response.ResponseCase switch
        {
            Protocol.Response.ResponseOneofCase.Success => response.Success,
            Protocol.Response.ResponseOneofCase.Error => throw ToException(response.Error),
            _ => throw new ArgumentException($"Unsupported response (response={response})"),
        };
    }

    /// <summary>
    /// Codes 5003 and 5004 get types of their own; others keep their code in a plain
    /// ServerException, so catching that type covers them all.
    /// </summary>
    public static ServerException ToException(Protocol.Error error) => error.Code switch
    {
        InvalidMatchmakingMembersStateException.Code => new InvalidMatchmakingMembersStateException(error.Message),
        InvalidClientEndpointException.Code => new InvalidClientEndpointException(error.Message),
        _ => new ServerException(error.Code, error.Message),
    };
}
