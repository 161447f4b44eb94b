using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Infrastructure;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Tells which background tasks are due. Saving a player keeps their tasks here up to date, and one that ran is gone with its transaction.
/// </summary>
public sealed class SqlPlayerTasksRepository : IPlayerTasksRepository
{
    private const string Upsert =
        "INSERT INTO background_tasks VALUES ($1, $2, $3) ON CONFLICT (player_id, task_id) DO UPDATE SET execute_at = excluded.execute_at";

    private readonly SqlDatabase _database;

    internal SqlPlayerTasksRepository(SqlDatabase database) => _database = database;

    public Task Schedule(IUnitOfWork uow, PlayerId playerId, TaskId taskId, DateTime executeAt)
    {
        _database.Write(session => session.Execute(Upsert, playerId.Value, taskId.Value, executeAt.Ticks));
        return Task.CompletedTask;
    }

    /// <summary>The tasks that are due longest come first.</summary>
    public IReadOnlyList<(PlayerId PlayerId, TaskId TaskId, DateTime DueAt)> FindDue(DateTime now, int limit) => _database.Read(
        session => session.FindAll(
            "SELECT player_id, task_id, execute_at FROM background_tasks WHERE execute_at <= $1 ORDER BY execute_at LIMIT $2",
            row => (new PlayerId(row.GetString(0)), TaskId.ValueOf(row.GetString(1)), row.GetTime(2)),
            now.Ticks,
            limit));

    internal static void ReplaceAll(SqlSession session, string playerId, ScheduleSnapshot schedule)
    {
        session.Execute("DELETE FROM background_tasks WHERE player_id = $1", playerId);
        foreach (var task in schedule.Tasks.Where(task => task.ExecuteInBackground))
            session.Execute(Upsert, playerId, task.Id.Value, task.ExecuteAt.UtcTicks);
    }
}
