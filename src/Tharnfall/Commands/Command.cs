namespace Tharnfall.Commands;

/// <summary>Something the program does when asked by name on the command line. <see cref="Run"/> answers the exit code.</summary>
public sealed record Command(string Name, string Summary, Func<Arguments, int> Run);

/// <summary>The command line is wrong; the message tells the user what to change.</summary>
public sealed class UsageException(string message) : Exception(message);
