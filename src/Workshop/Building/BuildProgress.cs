namespace Workshop;

/// <summary>One piece of content was built, or is waited for: how many of how many that makes.</summary>
public readonly record struct BuildProgress(string Name, int Done, int Count, TimeSpan Took);
