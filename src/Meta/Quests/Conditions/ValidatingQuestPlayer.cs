namespace Tharn.Meta;

/// <summary>As <see cref="LuaScriptValidatingPlayer"/>, which also refuses quests that don't exist.</summary>
internal sealed class ValidatingQuestPlayer(ICatalogData catalog, TharnBlueprintCollection tharns)
    : LuaScriptValidatingPlayer(tharns), IPlayerQuestContext
{
    public int PlayerLevel => 1;

    public void Actualize(Quest quest)
    {
    }

    public bool IsQuestActive(string questId) => CheckQuestId(questId);

    public bool IsQuestOngoing(string questId) => CheckQuestId(questId);

    public bool IsQuestComplete(string questId) => CheckQuestId(questId);

    public int ActiveQuestNumber(string? groupIdOrAll) => 0;

    public int OngoingQuestNumber(string? groupIdOrAll) => 0;

    public int ActiveQuestWithTagsNumber(string tagName) => 0;

    public int OngoingQuestWithTagsNumber(string tagName) => 0;

    public double LastActivatedQuestOr(string defaultTimeSpan, string questId)
    {
        CheckQuestId(questId);
        return LastActivatedQuestWithTagsOr(defaultTimeSpan, "");
    }

    public double LastActivatedQuestWithTagsOr(string defaultTimeSpan, string tagName)
    {
        LuaScriptTime.CheckTimeSpan(defaultTimeSpan);
        return 0;
    }

    private bool CheckQuestId(string id)
    {
        if (!catalog.FindItemBlueprint(ItemBlueprintId.ValueOf(id)).TryGetValue(out var blueprint))
            throw new ArgumentException($"Bad Quest id, no such blueprint: '{id}'");

        return QuestBlueprint.IsQuestBlueprint(blueprint)
            ? false
            : throw new ArgumentException($"Bad Quest id, not an Quest blueprint: '{id}'");
    }
}
