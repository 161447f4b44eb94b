namespace Tharn.Meta;

/// <summary>The player during one update of his quests, as their scripts see him.</summary>
public sealed class PlayerQuestContext : LuaScriptPlayerContext, IPlayerQuestContext
{
    private readonly TharnPlayer _player;
    private readonly QuestsCollection _activeQuests = new(quest => quest.Active);
    private readonly QuestsCollection _ongoingQuests = new(quest => quest.Active || quest.CanCollect);
    private readonly QuestsCollection _completeQuests = new(quest => quest.Completed);

    public PlayerQuestContext(ITharnCatalog catalog, TharnPlayer player, DateTimeOffset now)
        : base(catalog, player, now)
    {
        _player = player;
        foreach (var quest in player.Quests.QuestGroups.SelectMany(group => group.AllQuests)) Actualize(quest);
    }

    public int PlayerLevel => _player.Profile.Progression.Map(progression => progression.ActualLevel).GetOrElse(1);

    public void Actualize(Quest quest)
    {
        _activeQuests.ActualizeWith(quest);
        _ongoingQuests.ActualizeWith(quest);
        _completeQuests.ActualizeWith(quest);
    }

    public bool IsQuestActive(string questId) => _activeQuests.ContainsQuest(ItemBlueprintId.ValueOf(questId));

    public bool IsQuestOngoing(string questId) => _ongoingQuests.ContainsQuest(ItemBlueprintId.ValueOf(questId));

    public bool IsQuestComplete(string questId) => _completeQuests.ContainsQuest(ItemBlueprintId.ValueOf(questId));

    public int ActiveQuestNumber(string? groupIdOrAll) => _activeQuests.CountIn(groupIdOrAll);

    public int OngoingQuestNumber(string? groupIdOrAll) => _ongoingQuests.CountIn(groupIdOrAll);

    public int ActiveQuestWithTagsNumber(string tagName) => _activeQuests.CountWithTag(tagName);

    public int OngoingQuestWithTagsNumber(string tagName) => _ongoingQuests.CountWithTag(tagName);

    /// <summary>A quest that waits for its reward to be collected gives the default.</summary>
    public double LastActivatedQuestOr(string defaultTimeSpan, string questId)
    {
        var id = ItemBlueprintId.ValueOf(questId);
        return _activeQuests.TryGetQuest(id, out var quest) || _completeQuests.TryGetQuest(id, out quest)
            ? GetTimeSpanOrDefault(defaultTimeSpan, quest.ActivatedAt)
            : GetTimeSpanOrDefault(defaultTimeSpan, default);
    }

    public double LastActivatedQuestWithTagsOr(string defaultTimeSpan, string tagName)
    {
        Tag tag = tagName;
        return GetTimeSpanOrDefault(defaultTimeSpan, _player.Quests.QuestGroups
            .SelectMany(group => group.Quests)
            .Where(quest => quest.Tags.Contains(tag))
            .Select(quest => quest.ActivatedAt)
            .Flat()
            .Select(time => (DateTimeOffset?)time)
            .Max()
            .AsOption());
    }
}
