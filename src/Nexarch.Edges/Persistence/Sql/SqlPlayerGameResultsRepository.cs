/*
 * Reads single match results of a player, and holds the decoding of the scoreline and participants
 * columns that SqlQueries uses for its lists as well.
 */
using System.Data.Common;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sql;

/// <summary>Finds match results; they are stored together with what they changed for the player.</summary>
internal sealed class SqlPlayerGameResultsRepository(SqlDatabase database) : IPlayerGameResultsRepository
{
    /// <summary>
    /// None if this player has no result for the game; another player's result of the same game
    /// isn't found.
    /// </summary>
    public Option<StoredPlayerGameResult> LoadPlayerGameResult(IUnitOfWork uow, GameId gameId) => database.Read(session => session.Find(
        "SELECT player, scoreline, participants FROM game_results WHERE player_id = $1 AND game_id = $2",
        row => new StoredPlayerGameResult(
            Serializer.PlayerFromBytes(row.GetBytes(0)), ReadScoreline(row, 1), ReadParticipants(row, 2)),
        uow.PlayerId.Value,
        gameId.Value));

    /// <summary>
    /// The column is a parameter because the callers select it at different positions: 1 here, 7 in
    /// the list of latest games.
    /// </summary>
    public static PlayerGameResultScoreline ReadScoreline(DbDataReader row, int column) =>
        new(Serializer.BundleFromBytes(row.GetBytes(column)));

    /// <summary>
    /// Gives the other participants only, since the player is left out when the result is stored.
    /// </summary>
    public static IEnumerable<PlayerId> ReadParticipants(DbDataReader row, int column) =>
        Serialization.Proto.StringArray.Parser.ParseFrom(row.GetBytes(column)).Value.Select(id => new PlayerId(id));
}
