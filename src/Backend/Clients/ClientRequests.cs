using Google.Protobuf;
using Backend.Matches;
using Backend.Players;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Gateway.Protocol;

namespace Backend.Clients;

/// <summary>Answers clients: what concerns a player goes to that player, wherever they live, and the rest is answered here.</summary>
public sealed class ClientRequests(IGrainFactory grains, SignIn signIn, CatalogAnswers catalog, MatchResults results, OperationThreads threads)
{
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
                Request.PayloadOneofCase.SaveGameResult => await SaveGameResult(playerId, request.SaveGameResult),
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

    /// <summary>Of a match that ran in the player's own process. The answer is what it brought.</summary>
    private async Task<Response> SaveGameResult(string playerId, SaveGameResultRequest request)
    {
        await results.Save(GameHost.OfPlayer(playerId).Reporter, request.GameId?.Value ?? "", request.StatisticsTypeName, request.StatisticsJson);
        return await Ask(playerId, new() { GetGameResultForPostCombat = new() { GameId = request.GameId } });
    }

    private async Task<Response> Ask(string playerId, Request request)
    {
        var bytes = request.ToByteArray();
        return Response.Parser.ParseFrom(await Patience.Repeat(() => grains.GetGrain<IPlayerGrain>(playerId).Answer(bytes)));
    }
}
