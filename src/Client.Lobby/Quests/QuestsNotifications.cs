using Session.Models;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Knows which quests the player has seen, and where something waits for him. Whoever plays, it is that player's.</summary>
public sealed class QuestsNotifications(IPrefsDataProvider prefs)
{
    private INotifyData? Data => prefs.AccountData?.NotifyData;

    public bool HasNotClaimedQuests(TharnQuests quests, bool seasonIsActive) =>
        quests.QuestGroups.Any(group => HasNotClaimedQuestsInGroup(group, seasonIsActive));

    /// <summary>A reward can be collected. Those of a season count only while it runs.</summary>
    public bool HasNotClaimedQuestsInGroup(QuestGroup? group, bool seasonIsActive) =>
        group is not null && (!group.IsBattlepassGroup || group.Blueprint.IsVisibleWithoutActiveSeason || seasonIsActive)
        && group.Quests.Any(quest => quest.CanCollect);

    /// <summary>It has begun since the player looked last.</summary>
    public bool IsNewQuest(Quest quest)
    {
        if (Data?.ViewedQuests.Find(viewed => viewed.QuestId == quest.Id.Value) is not { QuestId: not null } seen) return true;
        return quest.ActivatedAt.TryGetValue(out var activatedAt) && activatedAt.UtcTicks != seen.ActivatedTimeTick;
    }

    public bool HasNewGroupTimer(TharnQuests quests, bool seasonIsActive, DateTimeOffset metaTime) =>
        quests.QuestGroups.Any(group => HasNewGroupTimerInGroup(group, seasonIsActive, metaTime));

    /// <summary>New quests have come, and the player has not looked at them.</summary>
    public bool HasNewGroupTimerInGroup(QuestGroup? group, bool seasonIsActive, DateTimeOffset metaTime)
    {
        if (group is null || !group.CanShow(seasonIsActive) || !group.HasActivateTimer(metaTime)) return false;
        return group.ActivatedAt.TryGetValue(out var activatedAt)
            // None come while others hold all places.
            && group.Quests.Any(quest => quest.ActivatedAt.Filter(begun => begun >= activatedAt).IsExists)
            && !(Data?.ViewedQuestGroups.Find(viewed => viewed.QuestGroupId == group.Id.Value) is { QuestGroupId: not null } seen
                && activatedAt.UtcTicks == seen.ActivatedTimeTick);
    }

    /// <summary>The mark of new quests goes. Nothing is stored before the data is saved.</summary>
    public void MarkGroupAsViewed(QuestGroup? group, DateTimeOffset metaTime)
    {
        if (group is null || !group.ActivatedAt.TryGetValue(out var activatedAt) || !group.HasActivateTimer(metaTime)) return;
        if (Data is { } data)
            Set(data.ViewedQuestGroups, new(group.Id.Value, activatedAt.UtcTicks), seen => seen.QuestGroupId == group.Id.Value);
    }

    /// <summary>The marks on the single quests go. Nothing is stored before the data is saved.</summary>
    public void MarkQuestsAsViewed(QuestGroup group)
    {
        foreach (var quest in group.Quests)
        {
            if (quest.ActivatedAt.TryGetValue(out var activatedAt) && Data is { } data)
                Set(data.ViewedQuests, new(quest.Id.Value, activatedAt.UtcTicks), seen => seen.QuestId == quest.Id.Value);
        }
    }

    public void Save() => Data?.Save();

    private static void Set<T>(List<T> all, T value, Predicate<T> isSame)
    {
        var index = all.FindIndex(isSame);
        if (index < 0) all.Add(value);
        else all[index] = value;
    }
}

public static class QuestsExtensions
{
    /// <summary>Players see the group at all.</summary>
    public static bool CanShow(this QuestGroup group, bool battlePassSeasonIsActive) => group.Blueprint is { IsHidden: false } blueprint
        && (blueprint.IsVisibleWithoutActiveSeason || battlePassSeasonIsActive)
        && (blueprint.IsVisibleWithoutActiveQuests || group.Quests.Count > 0);

    /// <summary>The quests of the season that runs, if players see any.</summary>
    public static QuestGroup? GetBattlePassQuestGroup(this IMetaData metaData) => metaData.LatestPlayerSnapshot!.Quests.QuestGroups
        .FirstOrDefault(group => group.IsBattlepassGroup && group.CanShow(metaData.BattlePassIsActive));
}
