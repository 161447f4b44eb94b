using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>Runs the scripts that decide when a quest begins, is over or is withdrawn.</summary>
public sealed class QuestContext
{
    private readonly IPlayerQuestContext _context;
    private readonly LuaConditions _conditions;

    static QuestContext() => RunAsLuaScriptExtension.ExposeToLua<IPlayerQuestContext>();

    private QuestContext(IPlayerQuestContext context) => (_context, _conditions) = (context, new(context));

    public static QuestContext Create(ITharnCatalog catalog, TharnPlayer player, DateTimeOffset now) =>
        new(new PlayerQuestContext(catalog, player, now));

    /// <summary>For the trial run of all scripts while the catalog is checked.</summary>
    public static QuestContext CreateValidating(ICatalogData catalog, TharnBlueprintCollection tharns) =>
        new(new ValidatingQuestPlayer(catalog, tharns));

    public bool Eval(string conditionLuaScript) => _conditions.Holds(conditionLuaScript);

    public void Actualize(Quest quest)
    {
        _context.Actualize(quest);
        _conditions.Forget();
    }
}
