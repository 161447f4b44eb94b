/*
 * Strategies that fetch what the player has already earned: gifts, jokers, quest and battle pass
 * rewards, and his current level. Each reads the latest snapshot when it decides, except the
 * level, which is asked for without a check. The snapshot must exist by then.
 */
using Session.Models;

namespace Client.Tools;

public sealed class CollectGiftStrategy : LobbyBotAsyncStrategy
{
    /// <summary>
    /// Null ends the strategy within the same Execute call, with no command counted.
    /// </summary>
    protected override Task? ExecuteAsync(IMetaData metaData) =>
        metaData.LatestPlayerSnapshot!.BattleChest.ChestsCount == 0 ? null : Send(metaData.CollectBattleGift());
}

public sealed class CollectJokersStrategy : LobbyBotAsyncManyStrategy
{
    /// <summary>A joker that stays was refused, and would be for ever.</summary>
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
    {
        // Goes on only while the list shrinks. With three jokers, left becomes 3 after the first
        // command: a new list of two continues, one still of three ends the loop.
        for (var left = int.MaxValue; metaData.LatestPlayerSnapshot!.Jokers is { Count: > 0 } jokers
            && jokers.Count < left; left = jokers.Count)
        {
            yield return metaData.ReceiveJoker(jokers.First().Id);
        }
    }
}

public sealed class ActualizeCurrentLevelStrategy : LobbyBotAsyncStrategy
{
    protected override Task ExecuteAsync(IMetaData metaData) => Send(metaData.ActualizeCurrentLevel());
}

public sealed class QuestCollectStrategy : LobbyBotAsyncManyStrategy
{
    /// <summary>
    /// The query is lazy: a quest is tested and its command sent only when the loop in the base
    /// class reaches it.
    /// </summary>
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData) =>
        from quest in metaData.LatestPlayerSnapshot!.Quests.QuestGroups.SelectMany(quests => quests.Quests)
        where quest.CanCollect
        select metaData.ReceiveQuestReward(quest.Id.Value);
}

public sealed class BattlePassCollectStrategy : LobbyBotAsyncManyStrategy
{
    protected override IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData)
    {
        if (metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.TryGetValue(out var pass) && pass.HasUncollectedRewards())
            yield return metaData.CollectBattlePassReward();
    }
}
