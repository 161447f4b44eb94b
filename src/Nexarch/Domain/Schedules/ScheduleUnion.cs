/*
 * Puts a stored snapshot and a live schedule behind one ISchedule, so callers need not know which
 * they hold. Reads branch on IsReadonly and use Snapshot or Live; calls that change something go
 * through Mutable, and the base class gets ReadonlyMessage for when there is only a snapshot.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Schedule;

/// <summary>The schedule of a stored or of a live player: read both alike, change only the live one.</summary>
public sealed class ScheduleUnion : AggregateUnion<ScheduleSnapshot, ISchedule>, ISchedule
{
    private const string ReadonlyMessage = "Schedule in readonly mode.";

    public ScheduleUnion(ISchedule schedule)
        : base(Either<ScheduleSnapshot, ISchedule>.Right(schedule), ReadonlyMessage)
    {
    }

    public ScheduleUnion(ScheduleSnapshot schedule)
        : base(Either<ScheduleSnapshot, ISchedule>.Left(schedule), ReadonlyMessage)
    {
    }

    public void ScheduleTask(TaskId id, IReadonlyBundle parameters, TimeSpan delay) => Mutable.ScheduleTask(id, parameters, delay);

    public void ScheduleTask(TaskId id, IReadonlyBundle parameters, DateTimeOffset executeAt) =>
        Mutable.ScheduleTask(id, parameters, executeAt);

    public void ScheduleBackgroundTask(TaskId id, IReadonlyBundle parameters, TimeSpan delay) =>
        Mutable.ScheduleBackgroundTask(id, parameters, delay);

    public void ScheduleBackgroundTask(TaskId id, IReadonlyBundle parameters, DateTimeOffset executeAt) =>
        Mutable.ScheduleBackgroundTask(id, parameters, executeAt);

    /// <summary>
    /// Taking the first match is enough, as a schedule has at most one task for an id.
    /// </summary>
    public Option<Schedule.Task> FindById(TaskId id) =>
        IsReadonly ? Snapshot.Tasks.FirstOrDefault(task => task.Id == id).AsOption() : Live.FindById(id);

    public bool Cancel(TaskId id) => Mutable.Cancel(id);

    /// <summary>
    /// The read-only case returns the wrapped snapshot itself, not a copy.
    /// </summary>
    public ScheduleSnapshot CreateSnapshot() => IsReadonly ? Snapshot : Live.CreateSnapshot();
}
