using System.Diagnostics;
using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.Gateways;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Tharn.Server.Meta;

/// <summary>Who a server is to its backend, and where its players find it.</summary>
public sealed record HostOffer(GameHostId HostId, LobbyId LobbyId, HostAndPort Address, string Region, string DefaultMapId);

/// <summary>
/// Offers the server to the backend and keeps the list of matches to build: it always is what the backend's last answer says.
/// </summary>
public sealed class HostGamesMetaMode(
    GameMetaContext context, ITime time, Telemetry telemetry, HostOffer offer, List<FullGameCreationRequest> gameRequests) : IGameMetaMode
{
    private const double HostGamesCooldownS = 1;
    private const double HostGameErrorThresholdS = 60;

    /// <summary>It asks every second, and builds about so many in that time. Others may have room for the rest.</summary>
    private const int MaxGamesAtOnce = 10;

    private readonly Dictionary<BundlePath, BundleValue> _gameAttributes = new() { [MatchmakingAttributes.Region] = offer.Region };
    private double _nextHostGamesRequestTime;
    private Task<HostGamesResult>? _hostGamesTask;
    private double? _failureStart;

    public static string Describe(string gameId, string eventPart, IReadOnlyList<Team> teams)
    {
        var lineUps = teams.Select(team => $"teamId:{team.Id} "
            + string.Join(", ", team.Members.Select(member => member is GameMemberBot ? $"{member.Id}" : $"player:{member.Id}")));
        var total = teams.Sum(team => team.Members.Count);
        return $"[MatchMaking] Received game {gameId}{eventPart}{string.Join(", ", lineUps)}, total:{total}";
    }

    public void Immediate()
    {
    }

    public void Update()
    {
        var now = time.UnscaledTime;
        if (_hostGamesTask is null)
        {
            if (_nextHostGamesRequestTime >= now || context.LastCatalog is null) return;

            telemetry.HostGamesRequests.Add(now);
            var saturation = telemetry.Saturation.Total;
            _gameAttributes["saturation.p95"] = (int)saturation.P95;
            _gameAttributes["saturation.p99"] = (int)saturation.P99;
            _gameAttributes["saturation.max"] = (int)saturation.Max;
            _gameAttributes["utilization"] = telemetry.Utilization.Value;
            _gameAttributes[HostAttributes.Room] = Math.Clamp(telemetry.MaxGames - telemetry.GamesCount.Value, 0, MaxGamesAtOnce);
            _gameAttributes[HostAttributes.Unvisited] = telemetry.LastVisitTime is { } last ? (int)(now - last) : -1;
            _hostGamesTask = context.Api!.HostGamesAsync(
                offer.HostId, [offer.LobbyId],
                new ReadonlyBundle(new Dictionary<BundlePath, BundleValue>(_gameAttributes), copyOnWrite: false),
                offer.Address);
            _nextHostGamesRequestTime = now + HostGamesCooldownS;
        }
        else if (_hostGamesTask.IsCompleted)
        {
            var finished = _hostGamesTask;
            _hostGamesTask = null;
            if (!finished.IsCompletedSuccessfully)
            {
                Fail("[Meta] Error hosting games." + (finished.Exception is { } error ? $" Exception: {error}" : ""), now);
            }
            else if (context.LastCatalog is not { } catalog)
            {
                Fail("Failed to host games due to absent catalog.", now);
            }
            else
            {
                _failureStart = null;
                Mirror(finished.Result.Games, catalog);
            }
        }
    }

    private void Mirror(IReadOnlyList<Game> games, TharnCatalog catalog)
    {
        foreach (var request in gameRequests) request.ToDelete = true;
        foreach (var game in games)
        {
            if (gameRequests.Find(request => request.Id == game.Id.Value) is { } known)
            {
                known.ToDelete = false;
                continue;
            }

            Log.Info(Describe(game.Id.Value, " creation request: ", game.Teams));
            var version = catalog.Raw.Version;
            if (game.CatalogVersion == version)
            {
                Add(game);
                continue;
            }

            var reason = $"Failed to host game {game.Id} due to different catalog version: Game.CatalogVersion {game.CatalogVersion} "
                + $"!= Server.CatalogVersion {version}";
            Log.Warning(reason);
            context.RejectGame(game.Id.Value, reason);
            context.ImmediateGetCatalog();
        }

        gameRequests.RemoveAll(request => request.ToDelete);
    }

    private void Add(Game game)
    {
        var request = new FullGameCreationRequest(game.Id.Value) { Teams = game.Teams, Attributes = game.Attributes };
        gameRequests.Add(request);
        Task.Run(() =>
        {
            var start = Stopwatch.GetTimestamp();
            request.MapId = game.Attributes.GetStringOptional(MatchmakingAttributes.Map).GetOrElse(offer.DefaultMapId)!;
            request.CreationLog = $"Creating game {game.Id} "
                + string.Join(", ", game.Attributes.Select(attribute => $"{attribute.Key}:{attribute.Value}"));
            request.PrepareDuration = (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            request.Ready = true;
        });
    }

    private void Fail(string message, double now)
    {
        _failureStart ??= now;
        Log.Fail(message, now - _failureStart > HostGameErrorThresholdS);
    }
}
