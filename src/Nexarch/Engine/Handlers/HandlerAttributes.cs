namespace Nexarch.Sandbox;

/// <summary>Names the scheduled task that a handler runs; letter case does not count.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TaskHandlerAttribute(string id) : Attribute
{
    public string Id { get; } = id;
}

/// <summary>Names the kind of job that a handler runs; letter case counts.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class JobHandlerAttribute(string handlerId) : Attribute
{
    public string HandlerId { get; } = handlerId;
}

/// <summary>Numbers a migration of player data, from 1 on; migrations run in the order of their numbers.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MigrationAttribute(int version) : Attribute
{
    public int Version { get; } = version;
}
