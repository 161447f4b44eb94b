using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>Runs the scripts that decide when a quest begins, is over or is withdrawn.</summary>
public sealed class QuestContext
{
    private readonly IPlayerQuestContext _context;
    private readonly Dictionary<string, object?> _args;

    static QuestContext() => RunAsLuaScriptExtension.ExposeToLua<IPlayerQuestContext>();

    private QuestContext(IPlayerQuestContext context) => (_context, _args) = (context, new() { ["P"] = context });

    public static QuestContext Create(ITharnCatalog catalog, TharnPlayer player, DateTimeOffset now) =>
        new(new PlayerQuestContext(catalog, player, now));

    /// <summary>For the trial run of all scripts while the catalog is checked.</summary>
    public static QuestContext CreateValidating(ICatalogData catalog, TharnBlueprintCollection tharns) =>
        new(new ValidatingQuestPlayer(catalog, tharns));

    public bool Eval(string conditionLuaScript) => LuaCondition.Holds(conditionLuaScript, _args, _context);

    public void Actualize(Quest quest) => _context.Actualize(quest);
}
