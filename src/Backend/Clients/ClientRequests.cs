using Google.Protobuf;
using Backend.Players;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common.Logging;
using Nexarch.Gateway.Protocol;

namespace Backend.Clients;

/// <summary>Answers clients: what concerns a player goes to that player, wherever they live, and the rest is answered here.</summary>
public sealed class ClientRequests(IGrainFactory grains, SignIn signIn, CatalogAnswers catalog, OperationThreads threads)
{
    /// <summary>A client waits for half a minute. Whoever dies meanwhile leaves enough of it for the next try.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private static readonly ILog Log = LogManager.Create<ClientRequests>();

    /// <param name="playerId">Who has signed in on this connection; null before.</param>
    public async Task<Response> Answer(string? playerId, Request request)
    {
        try
        {
            return request.PayloadCase switch
            {
                Request.PayloadOneofCase.KeepAlive => Succeed(new() { KeepAlive = new() }),
                Request.PayloadOneofCase.Auth => await Authenticate(request),
                Request.PayloadOneofCase.GetCurrentTime =>
                    Succeed(new() { GetCurrentTime = new() { CurrentTime = Timestamp.FromDateTime(DateTime.UtcNow) } }),
                Request.PayloadOneofCase.GetCatalogParts =>
                    Succeed(new() { GetCatalogParts = await threads.Run(() => catalog.Answer(request.GetCatalogParts)) }),
                Request.PayloadOneofCase.GetCatalogUpdates => Succeed(new() { GetCatalogUpdates = new() }),
                Request.PayloadOneofCase.RegisterClientMetric => Succeed(new() { RegisterClientMetric = new() }),
                _ when playerId is null => ClientErrors.NotAuthenticated,
                _ => await Ask(playerId, request),
            };
        }
        catch (Exception error)
        {
            return new() { Error = ClientErrors.Describe(error, request) };
        }
    }

    private static Response Succeed(Response.Types.Success success) => new() { Success = success };

    private async Task<Response> Authenticate(Request request)
    {
        var (player, used, unused) = await threads.Run(() => signIn.Identify(request.Auth.Factors));
        var response = await Ask(player.Value, request);
        if (response.Success?.Auth?.Authenticated is { } authenticated)
        {
            (authenticated.Used, authenticated.Unused) = (used, unused);
        }

        return response;
    }

    /// <summary>Asks again after a failure on the way: requests carry their transaction's id, so none is carried out twice.</summary>
    private async Task<Response> Ask(string playerId, Request request)
    {
        var bytes = request.ToByteArray();
        var started = DateTime.UtcNow;
        while (true)
        {
            try
            {
                return Response.Parser.ParseFrom(await grains.GetGrain<IPlayerGrain>(playerId).Answer(bytes));
            }
            catch (Exception error) when (error is TimeoutException or OrleansException && DateTime.UtcNow - started < Patience)
            {
                Log.Warn($"Asking a player again (player_id={playerId}): {error.Message}");
                await Task.Delay(TimeSpan.FromMilliseconds(100));
            }
        }
    }
}
