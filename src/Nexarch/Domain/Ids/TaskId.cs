namespace Nexarch.Domain.Model.Schedule;

/// <summary>A kind of scheduled task.</summary>
public sealed class TaskId(string id) : StringId<TaskId>(id)
{
    public static TaskId ValueOf(string text) => new(text);

    public static implicit operator TaskId(string text) => new(text);
}
