namespace Tharn.Meta;

/// <summary>
/// What the scripts of quests may ask of a player besides what all scripts may. An ongoing quest is active or waits for its reward to be
/// collected. Time spans are texts such as "3d"; the answer is in the same unit.
/// </summary>
public interface IPlayerQuestContext : ILuaScriptPlayer
{
    int PlayerLevel { get; }

    /// <summary>Learns of a quest that has just changed.</summary>
    void Actualize(Quest quest);

    bool IsQuestActive(string questId);

    bool IsQuestOngoing(string questId);

    bool IsQuestComplete(string questId);

    /// <summary>Without a group, those of all groups.</summary>
    int ActiveQuestNumber(string? groupIdOrAll);

    /// <inheritdoc cref="ActiveQuestNumber"/>
    int OngoingQuestNumber(string? groupIdOrAll);

    int ActiveQuestWithTagsNumber(string tagName);

    int OngoingQuestWithTagsNumber(string tagName);

    double LastActivatedQuestOr(string defaultTimeSpan, string questId);

    double LastActivatedQuestWithTagsOr(string defaultTimeSpan, string tagName);
}
