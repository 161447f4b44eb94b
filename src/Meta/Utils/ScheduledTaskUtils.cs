namespace Tharn.Meta;

public static class ScheduledTaskUtils
{
    /// <summary>How long a player still waits for a scheduled task; nothing when there is none.</summary>
    public static TimeSpan TimeToExpire(Option<Schedule.Task> taskOpt, DateTimeOffset now) =>
        taskOpt.TryGetValue(out var task) && task.ExecuteAt > now ? task.ExecuteAt - now : TimeSpan.Zero;
}
