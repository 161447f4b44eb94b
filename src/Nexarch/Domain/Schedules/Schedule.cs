/*
 * Holds a player's pending tasks in one list that changes only by events. The scheduling,
 * cancelling and polling methods check the request against that list, then pass a TaskAdded,
 * TaskUpdated or TaskRemoved event, and Play turns each event into a change of the list. Times are
 * reckoned from the operation's creation time in the context. A restored schedule starts from a
 * snapshot and can replay the same events under a null context.
 */
using System.Diagnostics.CodeAnalysis;
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Schedule;

/// <summary>The live schedule of an operation.</summary>
public sealed class Schedule : EventsPlayerEntity<ScheduleSnapshot>, ISchedule
{
    public static readonly EventPath SchedulePath = new("sched");

    private readonly List<Task> _tasks;

    private Schedule(IOperationContext context, EventPath path, ScheduleSnapshot snapshot)
        : base(context, path) => _tasks = [.. snapshot.Tasks];

    public static Schedule Empty(IOperationContext context, EventPath parentPath) => Restore(context, parentPath, ScheduleSnapshot.Empty);

    public static Schedule Restore(IOperationContext context, EventPath parentPath, ScheduleSnapshot snapshot) =>
        new(context, parentPath.CombineWith(SchedulePath), snapshot);

    /// <summary>
    /// The delay counts from the operation's creation: for one created at 12:00, ten minutes give a
    /// task due at 12:10, however late in the operation this call comes.
    /// </summary>
    public void ScheduleTask(TaskId id, IReadonlyBundle parameters, TimeSpan delay) =>
        ScheduleTask(id, parameters, Context.CreatedAtOffset() + delay);

    public void ScheduleTask(TaskId id, IReadonlyBundle parameters, DateTimeOffset executeAt)
    {
        // A pending task of either kind blocks the id, even with equal time and parameters; cancel
        // it first to schedule anew.
        if (FindById(id).IsExists) throw new NexarchException($"Scheduled task already exists (id={id})");

        EnsureKnown(id);
        Pass(new TaskAdded(id, parameters, Context.CreatedAtOffset(), executeAt, ExecuteInBackground: false));
    }

    public void ScheduleBackgroundTask(TaskId id, IReadonlyBundle parameters, TimeSpan delay) =>
        ScheduleBackgroundTask(id, parameters, Context.CreatedAtOffset() + delay);

    public void ScheduleBackgroundTask(TaskId id, IReadonlyBundle parameters, DateTimeOffset executeAt)
    {
        EnsureKnown(id);
        if (!FindById(id).TryGetValue(out var pending))
        {
            Pass(new TaskAdded(id, parameters, Context.CreatedAtOffset(), executeAt, ExecuteInBackground: true));
            return;
        }

        if (!pending.ExecuteInBackground)
            throw new NexarchException($"Task {id} was scheduled as request bounded and can't be scheduled as background task");

        // Only what differs goes into the event: a task due at 12:00 that is asked for at 13:00
        // with equal parameters passes a new time and no parameters. If neither differs, repeating
        // the call records nothing.
        var newExecuteAt = Option.Some(executeAt).Filter(time => time != pending.ExecuteAt);
        var newParameters = Option.Some(parameters).Filter(bundle => !pending.Parameters.Equals(bundle));
        if (newExecuteAt.IsExists || newParameters.IsExists) Pass(new TaskUpdated(id, IsBackgroundTask: true, newExecuteAt, newParameters));
    }

    public Option<Task> FindById(TaskId id) => _tasks.Find(task => task.Id == id).AsOption();

    public bool Cancel(TaskId id)
    {
        if (!FindById(id).TryGetValue(out var task)) return false;

        Pass(new TaskRemoved(id, task.ExecuteInBackground));
        return true;
    }

    /// <summary>Hands out the plain task that is due longest and removes it; call it until it returns false.</summary>
    public bool PollReadyForExecution([NotNullWhen(true)] out Task? task)
    {
        var now = Context.CreatedAtOffset();
        // A task due exactly now is ready, and one whose creation time is judged wrong against now
        // is taken even before it is due. With tasks due at 11:50 and 11:55 and now at 12:00, the
        // 11:50 one comes first; with none ready, MinBy gives null.
        task = _tasks.Where(pending => !pending.ExecuteInBackground && (pending.ExecuteAt <= now || pending.CreatedAt.WasWrong(now)))
            .MinBy(pending => pending.ExecuteAt);
        if (task is null) return false;

        Pass(new TaskRemoved(task.Id, task.ExecuteInBackground));
        return true;
    }

    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            // No check for duplicates here: the scheduling methods make it before they pass the
            // event.
            case TaskAdded added:
                _tasks.Add(new Task(added.Id, added.Parameters, added.CreatedAt, added.ExecuteAt, added.ExecuteInBackground));
                break;
            case TaskRemoved removed:
                _tasks.RemoveAll(task => task.Id == removed.Id);
                break;
            case TaskUpdated updated:
                // Read before the removal, because the old task supplies its creation time, its
                // kind and whatever the event leaves out. The changed task moves to the end of the
                // list.
                var old = FindById(updated.Id).GetOrThrow(() => new TaskNotFoundException(updated.Id));
                _tasks.RemoveAll(task => task.Id == updated.Id);
                _tasks.Add(old with
                {
                    ExecuteAt = updated.NewExecuteAt.GetOrElse(old.ExecuteAt),
                    Parameters = updated.NewParameters.GetOrElse(old.Parameters),
                });
                break;
            default:
                throw EventsPlayerExtensions.Unexpected(@event);
        }
    }

    public override ScheduleSnapshot CreateSnapshot() => new(_tasks);

    private void EnsureKnown(TaskId id)
    {
        if (!Context.IsKnown(id))
        {
            var known = string.Join(", ", Context.KnownTaskIds.Select(one => $"'{one}'"));
            throw new NexarchException($"Handler for task with id '{id}' was not found. Known ids: {known}");
        }
    }

    /// <summary>One pending task; its id names the handler.</summary>
    public sealed record Task(
        TaskId Id, IReadonlyBundle Parameters, DateTimeOffset CreatedAt, DateTimeOffset ExecuteAt, bool ExecuteInBackground)
    {
        public override string ToString() =>
            $"Id={Id},Parameters={Parameters},CreatedAt={CreatedAt},ExecuteAt={ExecuteAt},ExecuteInBackground={ExecuteInBackground}";
    }
}

/// <summary>Restores a schedule that only replays events.</summary>
public static class ScheduleEventsPlayer
{
    /// <summary>
    /// A null context is enough for replaying, because Play reads neither the time nor the known
    /// ids.
    /// </summary>
    public static IEventsPlayerEntity<ScheduleSnapshot> Restore(EventPath parentPath, ScheduleSnapshot snapshot) =>
        Schedule.Restore(NullOperationContext.Instance, parentPath, snapshot);
}
