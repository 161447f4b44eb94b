using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>Runs the scripts by which something begins or ends.</summary>
internal static class LuaCondition
{
    /// <summary>A condition that tells the same now and after this time is taken to hold all the while.</summary>
    private static readonly TimeSpan Foresight = TimeSpan.FromHours(1);

    /// <summary>True is the truth value, and any number but 0.</summary>
    /// <param name="player">He stands before the script as "P".</param>
    public static bool Holds(string script, Dictionary<string, object?> args, ILuaScriptPlayer player)
    {
        var holds = Run();
        if (Observation.IsOn && player is LuaScriptPlayerContext { HasToldTimeSpan: true } context)
        {
            // Such a script compares a time span, which grows by itself, with a number that only the script knows.
            if (context.LookAhead(Foresight, Run) == holds) Observation.ChangesAt(context.Now + Foresight);
            else Observation.SawPassingThing();
        }

        return holds;

        bool Run() => ((BundleValue)script).RunAsLuaScript(args).ToObject() switch
        {
            bool flag => flag,
            double number => number != 0,
            _ => false,
        };
    }
}
