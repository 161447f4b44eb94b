using System.Text;

namespace VX.Common.Engine;

/// <summary>Reads command lines of the form <c>-key value more words -other "a -quoted phrase"</c>. The program has its own <c>Arguments</c>.</summary>
public static class CommandLineUtils
{
    /// <summary>The process's own command line by key. A key that stands twice is an error.</summary>
    public static Dictionary<string, string> GetCommandLineArgs() => Parse(Environment.GetCommandLineArgs());

    /// <summary>A missing or empty value also adds a line to the errors.</summary>
    public static string? TryGetArgsValue(string key, IReadOnlyDictionary<string, string> args, StringBuilder errorBuilder)
    {
        var value = args.GetValueOrDefault(key);
        if (string.IsNullOrEmpty(value))
            errorBuilder.AppendLine($"Missed args: '{key}' key not found in command line args or it's value is empty");
        return value;
    }

    public static bool IsKey(string arg) => arg.StartsWith('-');

    /// <summary>A quoted phrase is still open.</summary>
    public static bool IsNonCompletedPhrase(string text) => text.Count(character => character == '"') % 2 == 1;

    internal static Dictionary<string, string> Parse(IEnumerable<string> arguments)
    {
        var values = new Dictionary<string, string>();
        string? key = null;
        var value = "";
        foreach (var argument in arguments)
        {
            if (IsKey(argument) && !IsNonCompletedPhrase(value))
            {
                if (key is not null) values.Add(key, value);
                (key, value) = (argument[1..], "");
            }
            else if (key is not null)
            {
                value = value.Length == 0 ? argument : $"{value} {argument}";
            }
        }

        if (key is not null) values.Add(key, value);
        return values;
    }
}
