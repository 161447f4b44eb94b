using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>Runs the scripts by which something begins or ends for one player, who stands before them as "P".</summary>
internal sealed class LuaConditions(ILuaScriptPlayer player)
{
    /// <summary>
    /// A condition that tells the same now and after this time is taken to hold all the while: what is true for less may be missed.
    /// </summary>
    private static readonly TimeSpan Foresight = TimeSpan.FromMinutes(5);

    private readonly Dictionary<string, object?> _args = new() { ["P"] = player };
    private readonly Dictionary<string, bool> _answers = new(StringComparer.Ordinal);

    /// <summary>True is the truth value, and any number but 0. Many quests ask the same, so each answer is kept.</summary>
    public bool Holds(string script)
    {
        if (_answers.TryGetValue(script, out var known)) return known;

        var holds = Run(script);
        if (Observation.IsOn && player is LuaScriptPlayerContext { HasToldTimeSpan: true } context)
        {
            // Such a script compares a time span, which grows by itself, with a number that only the script knows.
            if (context.LookAhead(Foresight, () => Run(script)) == holds) Observation.ChangesAt(context.Now + Foresight);
            else Observation.SawPassingThing();
        }

        // Who draws lots does so for each quest, and anew each time.
        if (script.Contains("random", StringComparison.Ordinal)) Observation.SawPassingThing();
        else _answers.Add(script, holds);

        return holds;
    }

    /// <summary>Something has begun or ended, and scripts may ask for it.</summary>
    public void Forget() => _answers.Clear();

    private bool Run(string script) => ((BundleValue)script).RunAsLuaScript(_args).ToObject() switch
    {
        bool flag => flag,
        double number => number != 0,
        _ => false,
    };
}
