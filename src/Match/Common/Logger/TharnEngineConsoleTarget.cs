using System.Text.RegularExpressions;
using VX.Logs.Engine;

namespace Tharn.Common.Logger;

/// <summary>Writes records into the platform's log with short stack traces, whose files an editor's console can open.</summary>
public sealed partial class TharnEngineConsoleTarget(string rootPath) : EngineConsoleTarget
{
    public override string ToEngineFormat(string stackTrace)
    {
        var lines = stackTrace
            .Replace(rootPath, "")
            .Replace(" (", "(")
            .Replace("  at ", "")
            .Replace(" in ", " (at ")
            .Replace(" " + Environment.NewLine, ")\n")
            .Trim() + ")";
        return Offsets().Replace(lines, "");
    }

    [GeneratedRegex(@" \[0x\w+\]")]
    private static partial Regex Offsets();
}
