using Client.Screens;
using Client.Tutorials;
using Client.View;
using Nexarch.Common;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A group of quests as a tab.</summary>
/// <param name="Icon">Names its sign and its title.</param>
/// <param name="HasNews">Something in it waits for the player.</param>
public sealed record QuestTab(string Id, string Icon, bool HasNews);

/// <summary>What stands above the quests of a group.</summary>
/// <param name="Done">Rewards collected in this period; null where nobody counts.</param>
/// <param name="NextQuestsAt">Null where none come by the clock.</param>
/// <param name="UnclaimedSeasonRewards">Null where no button leads to the season.</param>
public sealed record QuestGroupHeader((int Count, int Limit)? Done, DateTimeOffset? NextQuestsAt, int? UnclaimedSeasonRewards)
{
    /// <summary>So much the backend's clock may be behind.</summary>
    private static readonly TimeSpan Tolerance = TimeSpan.FromSeconds(3);

    /// <summary>A group whose first quests are still to come has nothing to count, neither quests nor time.</summary>
    /// <param name="askedAt">When the backend last had the chance to begin some; null before that.</param>
    public static QuestGroupHeader Create(QuestGroup group, DateTimeOffset now, DateTimeOffset? askedAt, int unclaimedSeasonRewards) => new(
        group.Blueprint.HasQuestCounter && group.ActivatedAt.IsExists ? (group.CompletedQuestsCount, group.CompletedQuestsLimit) : null,
        FindNextQuests(group, now, askedAt),
        group.Blueprint.HasBattlePassButton ? unclaimedSeasonRewards : null);

    /// <summary>
    /// None come if others hold all places by then. Each does until its reward is collected, or until it runs out where it has a duration.
    /// </summary>
    private static DateTimeOffset? FindNextQuests(QuestGroup group, DateTimeOffset now, DateTimeOffset? askedAt)
    {
        if (!group.HasActivateTimer(now) || !group.ActivatedAt.IsExists) return null;
        // They were due when the backend was asked, and none could begin.
        if (askedAt is { } asked && group.GetTimeToActivate(asked - Tolerance) == TimeSpan.Zero) return null;
        var wait = group.GetTimeToActivate(now);
        var held = group.Quests.Count(quest => quest.CanCollect || !quest.Duration(now).Filter(left => left <= wait).IsExists);
        return held < group.Blueprint.QuestLimit ? now + wait : null;
    }
}

/// <summary>A quest that the player has now.</summary>
/// <param name="ActivatedAt">One that begins anew is another one to players.</param>
/// <param name="EndsAt">Null for one that never runs out.</param>
/// <param name="HasLink">The player does it by following one.</param>
/// <param name="Rarity">By its name.</param>
public sealed record QuestRow(
    string Id, string GroupId, DateTimeOffset? ActivatedAt, int DbId, int Value, int Target, bool CanCollect, bool HasLink,
    DateTimeOffset? EndsAt, bool IsNew, string Rarity,
    IReadOnlyList<BaseRewardContent> Rewards)
{
    public static QuestRow Create(Quest quest, DateTimeOffset now, bool isNew, OfferRewardsParser parser) => new(
        quest.Id.Value, quest.QuestGroupId.Value, Read(quest.ActivatedAt), quest.Blueprint.QuestDbId,
        Math.Max(0, Math.Min(quest.CounterValue, quest.Blueprint.TargetCounterValue)), quest.Blueprint.TargetCounterValue, quest.CanCollect,
        quest.Blueprint.UrlRedirection.IsExists, quest.CanCollect ? null : Read(quest.Duration(now).Map(left => now + left)), isNew,
        quest.Blueprint.Rarity,
        [.. quest.Blueprint.Content.Parts.Select(part => part.Accept(parser)).OfType<BaseRewardContent>()]);

    private static DateTimeOffset? Read(Option<DateTimeOffset> time) => time.TryGetValue(out var value) ? value : null;
}

/// <summary>The player's quests, one group at a time.</summary>
public interface IQuestsWindow : IExtendedWindow
{
    /// <summary>Quest and quest group.</summary>
    UIMessage<string, string> ClaimedQuestId { get; }

    /// <summary>The group's id.</summary>
    UIMessage<string> SelectedGroup { get; }

    UIMessage<string> GotoQuestId { get; }

    UIMessage ToBattlePass { get; }

    /// <summary>One of the shown countdowns has run out.</summary>
    bool NeedUpdateData { get; }

    /// <param name="selectedGroup">Null where there are no quests at all.</param>
    void SetData(
        IReadOnlyList<QuestTab> tabs, string? selectedGroup, QuestGroupHeader header, IReadOnlyList<QuestRow> quests,
        ICommonTooltipPopup tooltipPopup);

    /// <summary>Call it in each frame: the timers run by the backend's clock.</summary>
    void Update(DateTimeOffset metaTime);

    void ShowTutorialFlag(TutorialFlag flag);

    /// <summary>At one that can be collected, among the quests that are shown.</summary>
    /// <returns>False where there is none.</returns>
    bool PointToReward();

    void HideAllTutorialFlags();
}
