using Client.Screens;
using Nexarch.Domain.Events;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Reads what the player got from the events of a command.</summary>
public static class MetaResponseParser
{
    /// <param name="metaData">The player as the command has left him.</param>
    /// <param name="events">From the command's answer.</param>
    /// <param name="premiumKeysBonusEnabled">All keys but the first are premium's bonus, and shown apart.</param>
    /// <param name="videoAdsIsAvailable">Without videos no joker can be opened, so none is shown.</param>
    /// <returns>Null when there was no event.</returns>
    public static List<BaseRewardContent>? Parse(
        IMetaData metaData, IReadOnlyCollection<IEvent>? events, bool premiumKeysBonusEnabled = false, bool videoAdsIsAvailable = true)
    {
        if (events is not { Count: > 0 }) return null;
        var (rewards, keys) = (new List<BaseRewardContent>(), new List<BaseRewardContent>());
        foreach (var @event in events)
        {
            switch (@event)
            {
                case MoneyReceived { Currency: var currency } money when currency == TharnCurrency.GachaKey:
                    var reward = CurrencyRewardContent.Create(currency, money.Amount);
                    reward.IsPremiumBonus = premiumKeysBonusEnabled && keys.Count > 0;
                    if (!premiumKeysBonusEnabled && keys.Count > 0) keys[0].Merge(reward);
                    else keys.Add(reward);
                    break;
                case MoneyReceived { Currency: var currency } money
                    when currency == TharnCurrency.Soft || currency == TharnCurrency.Hard
                        || metaData.Catalog.Shards.FindBy(currency).IsExists:
                    rewards.Add(RewardParser.CreateCurrencyWithShardReward(metaData, currency, money.Amount));
                    break;
                case ItemGranted granted when videoAdsIsAvailable
                    && metaData.LatestPlayerSnapshot!.Jokers.FirstOrDefault(one => one.Id == granted.ItemId) is { } joker
                    && !joker.IsVideoAdLimitReached(metaData.MetaServerTime):
                    rewards.Add(JokerRewardContent.Create(joker));
                    break;
            }
        }

        return [.. RewardsMerger.Merge(rewards).Concat(keys).Order()];
    }
}
