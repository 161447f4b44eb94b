using Client.Screens;
using Nexarch.Domain.Model.Experiments;
using Session.Models;

namespace Client.Lobby;

/// <summary>Tells which creatures an account level makes available.</summary>
public static class RewardsHelper
{
    /// <summary>What a player who has just reached the level may buy now; nothing that he has already.</summary>
    public static IReadOnlyList<BaseRewardContent> CollectRewardsOnPlayerLevelUp(
        IMetaData metaData, ExperimentsSnapshot experiments, int level)
    {
        var rewards = new List<BaseRewardContent>();
        CollectRewardsOnPlayerLevelUp(metaData, experiments, new Dictionary<int, List<BaseRewardContent>> { [level] = rewards }, true);
        return rewards;
    }

    /// <param name="metaData">Knows what is sold.</param>
    /// <param name="experiments">The player's groups, which may find other things at other levels.</param>
    /// <param name="rewardByLevel">Gets them; levels that it lacks don't count.</param>
    /// <param name="isRewardPopup">Creatures that the player has are left out.</param>
    public static void CollectRewardsOnPlayerLevelUp(
        IMetaData metaData, ExperimentsSnapshot experiments, IReadOnlyDictionary<int, List<BaseRewardContent>> rewardByLevel,
        bool isRewardPopup)
    {
        foreach (var blueprint in metaData.Catalog.Tharns.Where(blueprint => blueprint.IsAvailableInShop(experiments.GetExperimentGroup)))
        {
            if (!blueprint.RequiredPlayerLevel.Resolve(experiments).TryGetValue(out var level)
                || !rewardByLevel.TryGetValue(level, out var rewards))
            {
                continue;
            }

            var reward = RewardParser.CreateTharnReward(blueprint, isBuyUnlock: true);
            reward.IsTharnBought = metaData.Inventory.AllTharnInBag.Any(tharn => tharn.BalancePrefix == blueprint.BalancePrefix.Value);
            if (!isRewardPopup || !reward.IsTharnBought) rewards.Add(reward);
        }
    }
}
