/*
 * Joins the catalog's quests and groups with the player's stored items, once, in the constructor;
 * the methods then search the groups built there by quest id. Commands use these searches, and
 * UpdateQuestsHook goes through QuestGroups.
 */
namespace Tharn.Meta;

/// <summary>All quests of a player; none while the catalog has them switched off.</summary>
public sealed class TharnQuests
{
    private readonly QuestConfig _config;

    public TharnQuests(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, IBattlepassManager battlepassManager)
    {
        _config = catalog.QuestConfig;
        // Returns before the inventory is read; with no groups, the finders give nothing and the
        // hook has nothing to update.
        if (!_config.Enabled)
        {
            QuestGroups = [];
            return;
        }

        var questItems = ItemsByBlueprint(QuestBlueprint.Tag);
        var groupItems = ItemsByBlueprint(QuestGroupBlueprint.Tag);
        QuestGroups = [.. _config.Groups.Select(CreateGroup)];

        QuestGroup CreateGroup(QuestGroupBlueprint group)
        {
            Quest[] quests =
            [
                .. _config.QuestsInGroup(group.Id)
                    .Select(quest => new Quest(quest, catalog, profile, inventory, battlepassManager, Find(questItems, quest.Id))),
            ];
            return group.BattlePassOnlyActiveTimer
                ? new BattlepassQuestGroup(group, quests, inventory, Find(groupItems, group.Id), battlepassManager)
                : new QuestGroup(group, quests, inventory, Find(groupItems, group.Id));
        }

        // A lookup accepts several items of one blueprint, where a dictionary would throw, and
        // gives an empty sequence for an unknown id.
        ILookup<ItemBlueprintId, ItemUnion> ItemsByBlueprint(Tag tag) =>
            inventory.BackedInventory.FindItemsByTag(tag).ToLookup(item => item.BlueprintId);

        // Takes the first item if there are several. None means that nothing is stored yet.
        static Option<ItemUnion> Find(ILookup<ItemBlueprintId, ItemUnion> items, ItemBlueprintId id) =>
            items[id].FirstOrDefault().AsOption();
    }

    public bool IsEnabled => _config.Enabled;

    public IReadOnlyList<QuestGroup> QuestGroups { get; }

    public Option<Quest> FindQuest(ItemBlueprintId questId) =>
        QuestGroups.SelectMany(group => group.AllQuests).FirstOrDefault(quest => quest.Id == questId).AsOption();

    /// <summary>
    /// Takes Value unchecked, so the id must be that of a quest in these groups.
    /// </summary>
    public Quest GetQuest(ItemBlueprintId questId) => FindQuest(questId).Value;

    public Option<QuestGroup> FindGroupWithQuest(ItemBlueprintId questId) =>
        QuestGroups.FirstOrDefault(group => group.AllQuests.Any(quest => quest.Id == questId)).AsOption();
}
