using Backend.Players;
using Nexarch.Common.Logging;
using Nexarch.Persistence.Sql;

namespace Backend.Tasks;

/// <summary>Asks players to run what is due. There is one, wherever it lives.</summary>
public interface IDueTasksGrain : IGrainWithIntegerKey
{
    Task RunDue();
}

/// <inheritdoc cref="IDueTasksGrain"/>
public sealed class DueTasksGrain(SqlStorage storage, OperationThreads threads) : Grain, IDueTasksGrain
{
    private const int TasksAtOnce = 100;

    private static readonly ILog Log = LogManager.Create<DueTasksGrain>();

    public async Task RunDue()
    {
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
