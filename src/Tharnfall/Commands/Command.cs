namespace Tharnfall.Commands;

/// <summary>Something the program does when asked by name on the command line. <see cref="Run"/> answers the exit code.</summary>
public sealed record Command(string Name, string Summary, Func<Arguments, int> Run)
{
    /// <summary>How it was started: beside its sources by a script, and a published copy by itself.</summary>
    public static string Program { get; } =
        Path.GetFileNameWithoutExtension(Environment.ProcessPath) is { } name && name != "dotnet" ? $"./{name}" : "./play";
}

/// <summary>The command line is wrong; the message tells the user what to change.</summary>
public sealed class UsageException(string message) : Exception(message)
{
    public static UsageException Unknown(string kind, string name, IEnumerable<string> known) =>
        new($"There is no {kind} \"{name}\". Known: {string.Join(", ", known)}.");
}
