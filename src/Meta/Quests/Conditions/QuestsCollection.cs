namespace Tharn.Meta;

/// <summary>The quests in some state, counted by group and tag: conditions are many, and each is but a look-up.</summary>
internal sealed class QuestsCollection(Func<Quest, bool> partOfCollection)
{
    private readonly Dictionary<ItemBlueprintId, Quest> _questsById = [];
    private readonly Dictionary<ItemBlueprintId, int> _questsCountByGroup = [];
    private readonly Dictionary<Tag, int> _questsCountByTag = [];

    /// <summary>Takes a quest in or out, as its state wants it.</summary>
    public void ActualizeWith(Quest quest)
    {
        if (partOfCollection(quest))
        {
            if (!_questsById.TryAdd(quest.Id, quest)) return;
            _questsCountByGroup.Inc(quest.QuestGroupId);
            foreach (var tag in quest.Tags) _questsCountByTag.Inc(tag);
        }
        else if (_questsById.Remove(quest.Id))
        {
            _questsCountByGroup.Dec(quest.QuestGroupId);
            foreach (var tag in quest.Tags) _questsCountByTag.Dec(tag);
        }
    }

    public bool ContainsQuest(ItemBlueprintId questId) => _questsById.ContainsKey(questId);

    public bool TryGetQuest(ItemBlueprintId questId, [NotNullWhen(true)] out Quest? quest) => _questsById.TryGetValue(questId, out quest);

    public int CountIn(string? groupIdOrAll) => groupIdOrAll is null
        ? _questsById.Count
        : _questsCountByGroup.GetValueOrDefault(ItemBlueprintId.ValueOf(groupIdOrAll));

    public int CountWithTag(Tag tag) => _questsCountByTag.GetValueOrDefault(tag);
}
