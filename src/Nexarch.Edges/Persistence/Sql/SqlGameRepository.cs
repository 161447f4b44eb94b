using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Persistence.Sql;

/// <summary>How far a found match is.</summary>
public enum FoundGameState
{
    /// <summary>Its host has been asked to build it.</summary>
    Assigned = 0,

    /// <summary>Players can join it.</summary>
    Ready = 1,

    /// <summary>Every player has their result.</summary>
    Finished = 2,
}

/// <summary>A match that was found.</summary>
/// <param name="Host">Who runs it, and so may report its result.</param>
/// <param name="Game">The encoded match, as its host gets it. Empty a while after it has finished.</param>
public sealed record FoundGame(GameId Id, string Lobby, string Host, FoundGameState State, DateTime FoundAt, byte[] Game);

/// <summary>Stores found matches until nobody needs them any more.</summary>
public sealed class SqlGameRepository
{
    private const string Columns = "game_id, lobby, host, state, found_at, game";

    private readonly SqlDatabase _database;

    internal SqlGameRepository(SqlDatabase database) => _database = database;

    public void Add(FoundGame game) => _database.Write(session => session.Execute(
        "INSERT INTO found_games VALUES ($1, $2, $3, $4, $5, $6)",
        game.Id.Value,
        game.FoundAt.Ticks,
        game.Host,
        (int)game.State,
        game.Game,
        game.Lobby));

    /// <summary>
    /// A match only goes forward. False where it was given up or is further already: a backend that froze wakes up with matches that others
    /// have dealt with.
    /// </summary>
    public bool ChangeState(GameId id, string host, FoundGameState state) => _database.Write(session => session.Execute(
        "UPDATE found_games SET state = $2, host = $3 WHERE game_id = $1 AND state <= $2", id.Value, (int)state, host)) > 0;

    /// <summary>Forgets a match that its host has not built. False where players have it already, and will want its result.</summary>
    public bool GiveUp(GameId id) => _database.Write(session => session.Execute(
        "DELETE FROM found_games WHERE game_id = $1 AND state = $2", id.Value, (int)FoundGameState.Assigned)) > 0;

    public Option<FoundGame> Find(GameId id) => _database.Read(
        session => session.Find($"SELECT {Columns} FROM found_games WHERE game_id = $1", Read, id.Value));

    /// <summary>The matches of a lobby that somebody may still have to hear of.</summary>
    public IReadOnlyList<FoundGame> FindOpen(string lobby, DateTime since) => _database.Read(session => session.FindAll(
        $"SELECT {Columns} FROM found_games WHERE lobby IN ($1, '') AND found_at >= $2 AND state < $3",
        Read,
        lobby,
        since.Ticks,
        (int)FoundGameState.Finished));

    /// <summary>The matches that may tell who a player is: those that he has played, and all that still run.</summary>
    public IReadOnlyList<(GameId Id, byte[] Game)> FindWith(PlayerId playerId) => _database.Read(session => session.FindAll(
        """
        SELECT game_id, game FROM found_games
        WHERE length(game) > 0 AND (state < $2 OR game_id IN (SELECT game_id FROM game_results WHERE player_id = $1))
        """,
        row => (new GameId(row.GetString(0)), row.GetBytes(1)),
        playerId.Value,
        (int)FoundGameState.Finished));

    public void Replace(GameId id, byte[] game) =>
        _database.Write(session => session.Execute("UPDATE found_games SET game = $2 WHERE game_id = $1", id.Value, game));

    public int DeleteOld(DateTime before) =>
        _database.Write(session => session.Execute("DELETE FROM found_games WHERE found_at < $1", before.Ticks));

    private static FoundGame Read(System.Data.Common.DbDataReader row) => new(
        new GameId(row.GetString(0)), row.GetString(1), row.GetString(2), (FoundGameState)row.GetInt32(3), row.GetTime(4), row.GetBytes(5));
}
