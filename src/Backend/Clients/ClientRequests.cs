using Backend.Matches;
using Backend.Players;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Gateway.Protocol;
using Nexarch.Sandbox;
using static Nexarch.Gateway.Protocol.FactorRefs.Types;

namespace Backend.Clients;

/// <summary>Answers clients: what concerns a player goes to that player, wherever they live, and the rest is answered here.</summary>
public sealed class ClientRequests(
    IGrainFactory grains, SignIn signIn, CatalogAnswers catalog, MatchResults results, OperationThreads threads)
{
    /// <param name="playerId">Who has signed in on this connection; null before.</param>
    /// <param name="admission">Null where all are welcome.</param>
    public async Task<Response> Answer(string? playerId, Request request, IAdmission? admission)
    {
        try
        {
            return request.PayloadCase switch
            {
                Request.PayloadOneofCase.KeepAlive => Succeed(new() { KeepAlive = new() }),
                Request.PayloadOneofCase.Auth => await Authenticate(request, admission),
                Request.PayloadOneofCase.GetCurrentTime =>
                    Succeed(new() { GetCurrentTime = new() { CurrentTime = Timestamp.FromDateTime(DateTime.UtcNow) } }),
                Request.PayloadOneofCase.GetCatalogParts =>
                    Succeed(new() { GetCatalogParts = await threads.Run(() => catalog.AnswerClient(request.GetCatalogParts)) }),
                // An empty list would say that the client has all. Once it is refused, it asks for the parts themselves.
                Request.PayloadOneofCase.GetCatalogUpdates =>
                    throw new InvalidRequestException("The catalog can't be downloaded elsewhere."),
                Request.PayloadOneofCase.RegisterClientMetric => Succeed(new() { RegisterClientMetric = new() }),
                _ when playerId is null => ClientErrors.NotAuthenticated,
                Request.PayloadOneofCase.SaveGameResult => await SaveGameResult(playerId, request.SaveGameResult),
                Request.PayloadOneofCase.FindGame => await FindGame(playerId, request, admission?.Network),
                _ => await Ask(playerId, request),
            };
        }
        catch (Exception error) when (error is not OperationCanceledException || admission is null)
        {
            // Whoever is gone before it is his turn hears nothing, and leaves nothing in the log.
            return new() { Error = ClientErrors.Describe(error, request) };
        }
    }

    private static Response Succeed(Response.Types.Success success) => new() { Success = success };

    private async Task<Response> Authenticate(Request request, IAdmission? admission)
    {
        switch (await threads.Run(() => signIn.Identify(request.Auth, admission is null ? null : admission.AdmitNewPlayer)))
        {
            case Identity.Player player:
                if (admission is not null) await admission.Admit(player.Id.Value, request.Auth);
                var response = await Ask(player.Id.Value, request);
                if (response.Success?.Auth?.Authenticated is { } authenticated)
                    (authenticated.Used, authenticated.Unused) = (player.Used, player.Unused);
                return response;
            case Identity.Two two:
                AuthResponse.Types.Ambiguous.Types.PlayerOption[] options =
                    [await Describe(two.OfInstallation, FactorType.InstallToken), await Describe(two.OfAccount, FactorType.GoogleIdToken)];
                return Succeed(new() { Auth = new() { Ambiguous = new() { Options = { options } } } });
            case Identity.Unproved { IsExpired: var isExpired }:
                var (bad, good) = (new FactorRefs { Types_ = { FactorType.GoogleIdToken } }, new FactorRefs());
                return Succeed(new()
                {
                    Auth = new()
                    {
                        BadFactors = isExpired ? new() { Expired = bad, Invalid = good } : new() { Invalid = bad, Expired = good },
                    },
                });
            default:
                throw new InvalidRequestException("Nobody can sign in like this.");
        }
    }

    /// <summary>One of the players between whom somebody chooses. Neither is signed in by that.</summary>
    private async Task<AuthResponse.Types.Ambiguous.Types.PlayerOption> Describe(PlayerId player, FactorType factor)
    {
        var response = await Ask(player.Value, new() { GetPlayer = new() });
        var found = response.Success?.GetPlayer ?? throw new PlayerNotFoundException(player);
        return new()
        {
            Id = new() { Value = player.Value }, Snapshot = found.Snapshot, SnapshotVersion = found.Version,
            Used = new() { Types_ = { factor } }, Unused = new(),
        };
    }

    /// <summary>Of a match that ran in the player's own process. The answer is what it brought.</summary>
    private async Task<Response> SaveGameResult(string playerId, SaveGameResultRequest request)
    {
        await results.Save(
            GameHost.OfPlayer(playerId).Reporter, request.GameId?.Value ?? "", request.StatisticsTypeName, request.StatisticsJson);
        return await Ask(playerId, new() { GetGameResultForPostCombat = new() { GameId = request.GameId } });
    }

    private Task<Response> FindGame(string playerId, Request request, string? network)
    {
        Crowds.Name(network);
        return Ask(playerId, request);
    }

    private async Task<Response> Ask(string playerId, Request request)
    {
        var bytes = request.ToByteArray();
        var player = grains.GetGrain<IPlayerGrain>(playerId);
        return Response.Parser.ParseFrom(await Patience.Repeat(() => player.Answer(bytes)));
    }
}
