using Backend.Players;
using Backend.Squads;
using Nexarch.Common.Logging;
using Nexarch.Persistence.Sql;

namespace Backend.Tasks;

/// <summary>Asks players to run what is due. There is one, wherever it lives.</summary>
public interface IDueTasksGrain : IGrainWithIntegerKey
{
    Task RunDue();
}

/// <inheritdoc cref="IDueTasksGrain"/>
public sealed class DueTasksGrain(SqlStorage storage, SquadRules squads, OperationThreads threads) : Grain, IDueTasksGrain
{
    private const int TasksAtOnce = 100;

    /// <summary>No match lasts as long, and its result is tried again for an hour and more.</summary>
    private static readonly TimeSpan GameLifetime = TimeSpan.FromDays(1);

    private static readonly ILog Log = LogManager.Create<DueTasksGrain>();

    private DateTime _nextCleanUp;

    public async Task RunDue()
    {
        if (DateTime.UtcNow >= _nextCleanUp)
        {
            _nextCleanUp = DateTime.UtcNow.AddMinutes(1);
            await threads.Run(() =>
            {
                storage.Squads.DeleteInactive(DateTime.UtcNow - squads.Current.SquadInactivityTimeout);
                storage.Games.DeleteOld(DateTime.UtcNow - GameLifetime);
            });
        }

        var due = await threads.Run(() => storage.Tasks.FindDue(DateTime.UtcNow, TasksAtOnce));
        await Task.WhenAll(due.Select(async task =>
        {
            try
            {
                await GrainFactory.GetGrain<IPlayerGrain>(task.PlayerId.Value).RunTask(task.TaskId.Value, task.DueAt.Ticks);
            }
            catch (Exception error)
            {
                Log.Error($"A task failed and is tried again (player_id={task.PlayerId},task_id={task.TaskId})", error);
            }
        }));
    }
}
