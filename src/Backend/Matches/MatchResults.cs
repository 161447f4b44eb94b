using Backend.Players;
using Nexarch.Infrastructure;
using Nexarch.Persistence.Sql;

namespace Backend.Matches;

/// <summary>
/// Brings a match's result to everybody who took part. It may come again, after any failure, until it is answered: each player gets it
/// once.
/// </summary>
public sealed class MatchResults(IGrainFactory grains, SqlStorage storage, PlayerOperations operations, OperationThreads threads)
{
    /// <summary>Who took part is known from when the match was found, and not from what is reported.</summary>
    /// <param name="reporter">The match server's address, or "player:" and the id of a player whose process ran the match.</param>
    public async Task Save(string reporter, string gameId, string statisticsType, string statisticsJson)
    {
        var id = new GameId(ClientLimits.Id(gameId));
        if (!(await threads.Run(() => storage.Games.Find(id))).TryGetValue(out var found)
            || !GameHost.Parse(found.Host).CanReport(reporter)
            || found.State == FoundGameState.Assigned)
        {
            throw new InvalidRequestException($"There is no such match of yours (game_id={id})");
        }

        if (found.State == FoundGameState.Finished) return;

        var statistics = operations.ReadStatistics(statisticsType, statisticsJson);
        var game = GameRecord.Parser.ParseFrom(found.Game);
        var players = game.Players().Select(player => player.Player.Id.Value).ToHashSet();
        var present = game.Participants().Select(player => player.Id.Value).Where(player => statistics.TellsOf(new(player))).ToHashSet();
        if (present.Count == 0) throw new InvalidRequestException($"The result tells of nobody who was to play (game_id={id})");

        var bots = present.Except(players).ToList();
        players.IntersectWith(present);
        await Task.WhenAll(players
            .Select(player => Patience.Repeat(() =>
                grains.GetGrain<IPlayerGrain>(player).SaveGameResult(found.Game, statisticsType, statisticsJson)))
            .Concat(bots.Select(bot => (Task)threads.Run(() =>
                operations.SaveGameResult(new PlayerState(new PlayerSession(new(bot))), found.Game, statisticsType, statisticsJson)))));
        await threads.Run(() => storage.Games.ChangeState(id, found.Host, FoundGameState.Finished));
        grains.GetGrain<IMatchmakerGrain>(game.LobbyId.Value).Finish(id.Value).Ignore();
    }
}
