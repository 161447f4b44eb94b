using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Backend.Clients;
using Backend.Players;
using Google.Protobuf;
using Microsoft.Extensions.Hosting;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Nexarch.Persistence.Sql;
using Case = Nexarch.GameGateway.Protocol.Request.RequestOneofCase;

namespace Backend.Matches;

/// <summary>
/// Serves match servers. Their link is plain and knows no password, so it belongs on a private address, and only listed hosts are heard.
/// </summary>
internal sealed class MatchGateway(
    BackendSettings settings,
    Claims claims,
    IGrainFactory grains,
    SqlStorage storage,
    CatalogAnswers catalog,
    MatchResults results,
    OperationThreads threads) : IHostedService
{
    private const int MaxFrameLength = 32 * 1024 * 1024;

    private static readonly TimeSpan Silence = TimeSpan.FromSeconds(30);
    private static readonly ILog Log = LastingLog.Of<MatchGateway>();

    private readonly Listener? _listener = claims.Matches;

    /// <summary>The lobbies that match servers have offered themselves for here.</summary>
    private readonly ConcurrentDictionary<string, bool> _lobbies = [];

    public int Port => _listener!.Port;

    public Task StartAsync(CancellationToken cancellationToken)
    {
        _listener?.Start(Serve);
        return Task.CompletedTask;
    }

    public Task StopAsync(CancellationToken cancellationToken) => _listener?.Stop() ?? Task.CompletedTask;

    private async Task Serve(TcpClient client, CancellationToken cancellation)
    {
        var address = ((IPEndPoint)client.Client.RemoteEndPoint!).Address;
        address = address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
        if (!IPAddress.IsLoopback(address) && !settings.Matches!.AllowedHosts.Contains(address))
        {
            Log.Warn($"An unlisted host was turned away (address={address})");
            return;
        }

        using var frames = new FrameStream(client.GetStream(), MaxFrameLength);
        while (await frames.Read(cancellation).WaitAsync(Silence, cancellation) is { } payload)
        {
            var envelope = Read(payload);
            _ = Task.Run(() => Answer(frames, address.ToString(), envelope, cancellation), cancellation);
        }
    }

    private static GameProto.RequestEnvelope Read(byte[] payload)
    {
        var message = GameProto.GameToMeta.Parser.ParseFrom(payload);
        return message.RequestUncompressed ?? (message.RequestCompressed is { } compressed
            ? GameProto.RequestEnvelope.Parser.ParseFrom(Envelopes.Decompress(compressed.Bytes, compressed.UncompressedSize))
            : throw new InvalidDataException("A frame without a request"));
    }

    private async Task Answer(FrameStream frames, string address, GameProto.RequestEnvelope envelope, CancellationToken cancellation)
    {
        var response = new GameProto.Response();
        try
        {
            response.Success = await Execute(address, envelope.Request ?? new());
        }
        catch (Exception error)
        {
            // That players have changed their minds is no trouble.
            if (error is not InvalidMatchmakingMembersStateException)
                Log.Warn($"A match server's request failed (address={address},request={envelope.Request?.RequestCase}): {error.Message}");
            response.Error = new() { Code = CodeOf(error), Message = error.Message };
        }

        try
        {
            var (size, bytes) = Envelopes.Compress(new GameProto.ResponseEnvelope { RequestId = envelope.RequestId, Response = response });
            await frames.Write(
                new GameProto.MetaToGame { ResponseCompressed = new() { UncompressedSize = size, Bytes = bytes } }.ToByteArray(),
                cancellation);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException or OperationCanceledException)
        {
            // The match server asks again on its next connection.
        }
    }

    private async Task<GameProto.Response.Types.Success> Execute(string address, GameProto.Request request)
    {
        switch (request.RequestCase)
        {
            case Case.KeepAlive:
                return new() { KeepAlive = new() };
            case Case.GetCatalogParts:
                return new() { GetCatalogParts = await threads.Run(() => GetCatalogParts(request.GetCatalogParts)) };
            case Case.HostGames:
                return new() { HostGames = await HostGames(address, request.HostGames) };
            case Case.CancelHostGames:
                await Task.WhenAll(_lobbies.Keys.Select(
                    lobby => grains.GetGrain<IMatchmakerGrain>(lobby).StopHosting(request.CancelHostGames.GameHostId.Value)));
                return new() { CancelHostGames = new() };
            case Case.AcceptGame:
                return await (await FindMatchmaker(request.AcceptGame.GameId)).Accept(
                    request.AcceptGame.GameHostId.Value, request.AcceptGame.GameId.Value)
                    ? new() { AcceptGame = new() }
                    : throw NoSuchGame();
            case Case.RejectGame:
                Log.Warn($"A match was rejected (game_id={request.RejectGame.GameId.Value}): {request.RejectGame.Reason?.Message}");
                await (await FindMatchmaker(request.RejectGame.GameId)).Reject(
                    request.RejectGame.GameHostId.Value, request.RejectGame.GameId.Value);
                return new() { RejectGame = new() };
            case Case.ExtendGame:
                if (!await grains.GetGrain<IMatchmakerGrain>(request.ExtendGame.LobbyId.Value).IsWanted(request.ExtendGame.GameId.Value))
                    throw NoSuchGame();
                // Matches are full from the start: bots have the places of those who did not come.
                return new() { ExtendGame = new() { InProgress = new() { TimeTillExpiration = new() { Seconds = 10 } } } };
            case Case.CancelExtendGame:
                return new() { CancelExtendGame = new() };
            case Case.SaveGameResult:
                var result = request.SaveGameResult;
                await results.Save(address, result.GameId?.Value ?? "", result.StatisticsTypeName, result.StatisticsJson);
                return new() { SaveGameResult = new() };
            default:
                throw new NexarchException($"Unsupported request '{request.RequestCase}'");
        }
    }

    private async Task<GameProto.HostGamesResponse> HostGames(string address, GameProto.HostGamesRequest request)
    {
        var answer = new GameProto.HostGamesResponse { TimeTillExpiration = new() { Seconds = 10 } };
        foreach (var lobby in request.LobbyIds)
        {
            _lobbies[lobby.Value] = true;
            var games = await Patience.Repeat(
                () => grains.GetGrain<IMatchmakerGrain>(lobby.Value).HostGames(address, request.ToByteArray()));
            answer.MergeFrom(GameProto.HostGamesResponse.Parser.ParseFrom(games));
        }

        return answer;
    }

    private GameProto.GetCatalogPartsResponse GetCatalogParts(GameProto.GetCatalogPartsRequest request)
    {
        // Both gateways use the same message here, but for its name.
        var asked = Nexarch.Gateway.Protocol.GetCatalogPartsRequest.Parser.ParseFrom(request.ToByteArray());
        return GameProto.GetCatalogPartsResponse.Parser.ParseFrom(catalog.AnswerMatchServer(asked).ToByteArray());
    }

    private async Task<IMatchmakerGrain> FindMatchmaker(GameProto.GameId id) =>
        (await threads.Run(() => storage.Games.Find(new GameId(id.Value)))).TryGetValue(out var found)
            && found.State != FoundGameState.Finished
            ? grains.GetGrain<IMatchmakerGrain>(GameRecord.Parser.ParseFrom(found.Game).LobbyId.Value)
            : throw NoSuchGame();

    /// <summary>Whoever hears that a request is wrong need not repeat it.</summary>
    private static int CodeOf(Exception error) => error switch
    {
        ServerException refusal => refusal.ErrorCode,
        InvalidRequestException => ErrorCodes.InvalidRequest,
        _ => ErrorCodes.InternalException,
    };

    private static InvalidMatchmakingMembersStateException NoSuchGame() => new("Nobody waits for this match any more.");
}
