using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>Runs the scripts that tell how far a player is with a quest.</summary>
public sealed class CounterContext
{
    private readonly Dictionary<string, object?> _args;

    static CounterContext() => RunAsLuaScriptExtension.ExposeToLua<IQuestCounterContext>();

    private CounterContext(IQuestCounterContext context) => _args = new() { ["Q"] = context };

    public static CounterContext Create(
        TharnPlayerView player, TharnPlayerSnapshotOnStart playerSnapshotOnStart, QuestCounters questCounters) =>
        new(new QuestCounterContext(player, playerSnapshotOnStart, questCounters));

    /// <summary>For the trial run of all scripts while the catalog is checked.</summary>
    public static CounterContext CreateValidating(ICatalogData catalog, TharnBlueprintCollection tharns) =>
        new(new ValidatingCounterPlayer(catalog, tharns));

    /// <summary>True counts as 1, and whatever is no number as 0.</summary>
    public int Eval(string counterLuaScript) =>
        (int)Math.Round(((BundleValue)counterLuaScript).RunAsLuaScript(_args).ToObject() switch
        {
            double number => number,
            true => 1,
            _ => 0,
        }, MidpointRounding.ToEven);
}
