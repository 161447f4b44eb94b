using System.Data.Common;
using Backend.Players;
using Google.Protobuf;
using Nexarch.Common.Logging;
using Nexarch.Domain;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;

namespace Backend.Matches;

/// <summary>A match that could be.</summary>
internal sealed record MatchPlan(PlannedGame Game, List<Search> Players, CatalogVersion Catalog);

/// <summary>The rules of the game choke on this player.</summary>
internal sealed class UnmatchableException(Search player, Exception cause) : Exception(cause.Message, cause)
{
    public Search Player => player;
}

/// <summary>Makes matches by the rules of the game. Nothing that is wrong with one player may keep the others from theirs.</summary>
internal sealed class MatchPlanner(
    string lobby, BackendSettings settings, SqlStorage storage, PlayerOperations operations, OperationThreads threads)
{
    private static readonly ILog Log = LastingLog.Of<MatchPlanner>();

    /// <summary>Null while it is better to wait for more. Throws an <see cref="UnmatchableException"/> when somebody has to go first.</summary>
    /// <param name="searches">Whoever is to be served first comes first.</param>
    /// <param name="server">What the match server says of itself; null where a player is alone with their backend.</param>
    public async Task<MatchPlan?> Plan(List<Search> searches, IReadonlyBundle? server, DateTime now)
    {
        if (searches.Count == 0 || settings.Game.Matchmaker is not { } matchmaker) return null;
        var catalog = storage.Catalog.GetLatest();
        var game = await threads.Run(() =>
        {
            try
            {
                return matchmaker.Plan(
                    catalog, searches.ConvertAll(search => new Searcher(search.Member, now - search.Since)), server);
            }
            catch (Exception error)
            {
                var culprit = searches.Find(search => !CanPlayAlone(search, matchmaker, catalog, server)) ?? searches[0];
                Log.Warn($"A player can't be matched (player_id={culprit.PlayerId}): {LogQuote.Of(error.Message)}");
                throw new UnmatchableException(culprit, error);
            }
        });
        if (game is null) return null;
        var members = game.Teams.SelectMany(team => team.Members).Select(member => member.Id.Value).ToHashSet();
        return new(game, searches.FindAll(search => members.Contains(search.PlayerId)), catalog.Version);
    }

    /// <summary>From then on it is known to every backend.</summary>
    public Task<GameRecord> Store(MatchPlan plan, GameId id, GameHost host, FoundGameState state) => threads.Run(() =>
    {
        var record = plan.Game.WithAttributes(Count).ToRecord(id, lobby, plan.Catalog);
        storage.Games.Add(new(id, lobby, host.ToString(), state, DateTime.UtcNow, record.ToByteArray()));
        return record;
    });

    /// <summary>Whoever has waited for a day gets a match of bots.</summary>
    private static bool CanPlayAlone(Search search, IMatchmaker matchmaker, ICatalog catalog, IReadonlyBundle? server)
    {
        try
        {
            matchmaker.Plan(catalog, [new(search.Member, TimeSpan.FromDays(1))], server);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    /// <summary>Which match this is for a player. Where his own state is in the way of that, he plays all the same.</summary>
    private Dictionary<BundlePath, BundleValue> Count(PlayerId player)
    {
        try
        {
            return new() { [Counters.GamesStarted] = operations.CountMatch(player) };
        }
        catch (Exception error) when (error is not DbException)
        {
            Log.Warn($"A player's match is not counted (player_id={player}): {LogQuote.Of(error.Message)}");
            return [];
        }
    }
}
