using Engine;
using Tharn.Common.Logger;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall;

/// <summary>The one executable: picks the command named by the first argument and hands it the rest.</summary>
public static class Program
{
    /// <summary>As help lists them: for players, for whoever hosts, for whoever works on the game.</summary>
    public static IReadOnlyList<Command> Commands { get; } =
    [
        PlayCommand.Command,
        ClientCommand.Command,
        ServerCommand.Command,
        BackendCommand.Command,
        OperatorCommand.Command,
        BotsCommand.Command,
        ContentCommand.Command,
        GalleryCommand.Command,
        MatchCommand.Command,
        BalanceCommand.Command,
        SurveyCommand.Command,
        ListenCommand.Command,
        BenchmarkCommand.Command,
    ];

    public static int Main(string[] arguments)
    {
        GiveHome();
        var first = arguments.Length > 0 ? arguments[0] : "";
        if (first is "--help" or "-h" or "help")
        {
            PrintHelp(Console.Out);
            return 0;
        }

        // Who only wants to play names nothing, or only how.
        var isNamed = first.Length > 0 && !first.StartsWith('-');
        var name = isNamed ? first : PlayCommand.Command.Name;
        var command = Commands.FirstOrDefault(candidate => candidate.Name == name);
        if (command is null)
        {
            Console.Error.WriteLine($"There is no command \"{name}\"{Spelling.Suggest(name, Commands.Select(known => known.Name))}");
            PrintHelp(Console.Error);
            return 2;
        }

        // Exceptions that the platform catches count as the game's own, and so does the one that ends the process.
        EngineLog.Reporter = static exception => Log.Exception(exception);
        AppDomain.CurrentDomain.UnhandledException += static (_, end) => Log.Exception((Exception)end.ExceptionObject);
        Log.LimitLines(TimeProvider.System);
        var given = new Arguments(arguments.AsSpan(isNamed ? 1 : 0));
        try
        {
            return command.Run(given);
        }
        catch (UsageException) when (given.AsksForHelp)
        {
            Console.WriteLine($"{name}: {command.Summary}");
            Console.WriteLine();
            foreach (var option in given.Help) Console.WriteLine(option);
            return 0;
        }
        catch (UsageException mistake)
        {
            Console.Error.WriteLine($"{name}: {mistake.Message}");
            return 2;
        }
        catch (Exception mistake) when (mistake is DescriptionException or ContentException or PlatformNotSupportedException
            or IOException or UnauthorizedAccessException)
        {
            // These name their file and line, or what the machine lacks; where in the program they were met helps no designer.
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
    }

    /// <summary>
    /// A container's user may have neither the variable nor an entry in the system. Then .NET takes the root folder for his home, but not
    /// where it looks for certificates: nobody could sign in.
    /// </summary>
    private static void GiveHome()
    {
        const string variable = "HOME";
        if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 }) return;
        Environment.SetEnvironmentVariable(
            variable, Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify));
    }

    private static void PrintHelp(TextWriter output)
    {
        output.WriteLine($"usage: {Command.Program} [command] [options]");
        output.WriteLine();
        foreach (var command in Commands) output.WriteLine($"  {command.Name,-10} {command.Summary}");
        output.WriteLine();
        output.WriteLine($"{Command.Program} COMMAND --help names its options. README.md tells how to play with friends.");
    }
}
