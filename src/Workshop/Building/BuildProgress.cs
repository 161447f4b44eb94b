namespace Workshop;

/// <summary>One piece of content was built: how many of how many that makes.</summary>
public readonly record struct BuildProgress(string Name, int Done, int Count, TimeSpan Took);
