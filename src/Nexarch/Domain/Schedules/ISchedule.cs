using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain.Model.Schedule;

/// <summary>
/// A player's pending tasks, at most one of each kind. A plain task runs within the player's next operation once it is due; a
/// background task runs when the backend's scheduler asks for it, and can be scheduled anew while it is pending.
/// </summary>
public interface ISchedule
{
    void ScheduleTask(TaskId id, IReadonlyBundle parameters, TimeSpan delay);

    void ScheduleTask(TaskId id, IReadonlyBundle parameters, DateTimeOffset executeAt);

    void ScheduleBackgroundTask(TaskId id, IReadonlyBundle parameters, TimeSpan delay);

    void ScheduleBackgroundTask(TaskId id, IReadonlyBundle parameters, DateTimeOffset executeAt);

    Option<Schedule.Task> FindById(TaskId id);

    /// <summary>Tells whether there was such a task.</summary>
    bool Cancel(TaskId id);

    ScheduleSnapshot CreateSnapshot();
}

/// <summary>A schedule as it is stored.</summary>
public sealed class ScheduleSnapshot(IEnumerable<Schedule.Task> tasks)
{
    public static readonly ScheduleSnapshot Empty = new([]);

    public IReadOnlyList<Schedule.Task> Tasks { get; } = tasks.ToList();

    public override string ToString() => "Tasks=" + string.Join(",", Tasks);
}

/// <summary>The scheduler asked for a task that the player does not have.</summary>
public class TaskNotFoundException : NexarchException
{
    public TaskNotFoundException()
    {
    }

    public TaskNotFoundException(TaskId id)
        : base($"Task not found (task_id={id})")
    {
    }

    public TaskNotFoundException(string message)
        : base(message)
    {
    }

    public TaskNotFoundException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}
