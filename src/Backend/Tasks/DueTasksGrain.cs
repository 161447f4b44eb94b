using System.Data.Common;
using Backend.Players;
using Backend.Squads;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;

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

    /// <summary>A match server may be away for long, and the clock be put forward: its results are still good.</summary>
    private static readonly TimeSpan GameLifetime = TimeSpan.FromDays(30);

    /// <summary>The end of a match has long been seen.</summary>
    private static readonly TimeSpan LooksLifetime = TimeSpan.FromDays(1);

    /// <summary>For operators who are asked what has happened to a player.</summary>
    private static readonly TimeSpan DeedsLifetime = TimeSpan.FromDays(90);

    private static readonly TimeSpan RetryInterval = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan CleanUpInterval = TimeSpan.FromMinutes(1);

    private static readonly ILog Log = LastingLog.Of<DueTasksGrain>();

    /// <summary>Goes on evenly, whatever happens to the machine's clock.</summary>
    private readonly ServerTimeFactory _time = new(DateTime.UtcNow);

    /// <summary>
    /// By this one things grow old. It is set by the machine's clock once a day: one that is put forward by mistake makes nothing old at
    /// once.
    /// </summary>
    private ServerTimeFactory _calendar = new(DateTime.UtcNow);
    private DateTime _nextSetting = DateTime.UtcNow.AddDays(1);

    /// <summary>What failed, and when it is tried again. Until then it stands in nobody's way.</summary>
    private readonly Dictionary<(PlayerId, TaskId), DateTime> _failed = [];

    /// <summary>Whoever comes back after a restart finds his squad, however long that took.</summary>
    private DateTime _nextCleanUp = DateTime.UtcNow + CleanUpInterval;

    public async Task RunDue()
    {
        try
        {
            await RunAll();
        }
        catch (DbException error)
        {
            // Its type can't leave this process, and whoever asked has to know why.
            throw new InvalidOperationException($"the database says \"{error.Message}\"");
        }
    }

    private async Task RunAll()
    {
        var (now, evenly) = (DateTime.UtcNow, _time.UtcNow);
        foreach (var task in _failed.Where(task => task.Value <= evenly).Select(task => task.Key).ToList()) _failed.Remove(task);

        var limit = TasksAtOnce + _failed.Count;
        var due = await threads.Run(() => storage.Tasks.FindDue(now, limit));
        var failures = new List<string>();
        await Task.WhenAll(due.Where(task => !_failed.ContainsKey((task.PlayerId, task.TaskId))).Take(TasksAtOnce).ToList()
            .Select(async task =>
            {
                try
                {
                    await GrainFactory.GetGrain<IPlayerGrain>(task.PlayerId.Value).RunTask(task.TaskId.Value, task.DueAt.Ticks);
                }
                catch (Exception error)
                {
                    _failed[(task.PlayerId, task.TaskId)] = evenly + RetryInterval;
                    failures.Add($"(player_id={task.PlayerId},task_id={task.TaskId}): {error.Message}");
                }
            }));
        if (failures.Count > 0) Log.Warn($"{failures.Count} tasks failed and are tried again in a minute, such as {failures[0]}");
        if (evenly >= _nextCleanUp) await CleanUp(now, evenly);
    }

    /// <summary>Comes last: while the database is away, what is due has failed before, and that is told once.</summary>
    private async Task CleanUp(DateTime now, DateTime evenly)
    {
        _nextCleanUp = evenly + CleanUpInterval;
        if (evenly >= _nextSetting) (_calendar, _nextSetting) = (new(now), evenly.AddDays(1));
        var today = now < _calendar.UtcNow ? now : _calendar.UtcNow;
        try
        {
            await threads.Run(() =>
            {
                storage.Squads.DeleteInactive(today - squads.Current.SquadInactivityTimeout);
                storage.Games.DeleteOld(today - GameLifetime);
                storage.History.ForgetLooks(today - LooksLifetime);
                storage.History.ForgetDeeds(today - DeedsLifetime);
                storage.Orders.Forget(today - DeedsLifetime);
            });
        }
        catch (Exception error)
        {
            Log.Warn($"The clean-up of old data failed, and is tried again in a minute: {error.Message}");
        }
    }
}
