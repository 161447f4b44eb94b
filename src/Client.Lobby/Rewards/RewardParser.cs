using Client.Screens;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Sandbox;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Turns what the backend gave, or what the catalog promises, into what is shown of it.</summary>
public static partial class RewardParser
{
    /// <param name="adPrice">With the views as they are now; null when the offer has gone.</param>
    public static List<BaseRewardContent> ParseAdOffer(
        Offer offer, MetaResponse metaResponse, IMetaData metaData, out AdPrice? adPrice, out bool isCompensation)
    {
        var updated = metaResponse.Player?.Shop.Offers.FirstOrDefault(one => one.Price is AdPrice && one.Id == offer.Id);
        (adPrice, isCompensation) = (updated?.Price as AdPrice, false);
        return updated is null ? [] : ParseOffer(updated, metaResponse.Transaction, metaData, ref isCompensation);
    }

    /// <param name="price">Null for an offer that is paid otherwise.</param>
    public static List<BaseRewardContent> ParseHardOffer(
        Offer? offer, MetaResponse metaResponse, IMetaData metaData, out TharnCurrencyPrice? price, out bool isCompensation)
    {
        (price, isCompensation) = (offer?.Price as TharnCurrencyPrice, false);
        return offer is null ? [] : ParseOffer(offer, metaResponse.Transaction, metaData, ref isCompensation);
    }

    /// <summary>What real money has bought. One name in the platform's store may stand for several things.</summary>
    public static List<BaseRewardContent> ParsePurchase(string sku, MetaResponse metaResponse, IMetaData metaData, out bool isCompensation)
    {
        isCompensation = false;
        if (metaResponse.Player?.Shop is not { } shop
            || metaResponse.PurchaseTransactions.FirstOrDefault(one => one.ProductId.Value.Equals(sku, StringComparison.OrdinalIgnoreCase))
                ?.Transaction is not { } transaction)
        {
            return [];
        }

        var rewards = new List<BaseRewardContent>();
        var received = transaction.Events.Select(envelope => envelope.Event).OfType<MoneyReceived>()
            .Select(money => CurrencyRewardContent.Create(money.Currency, money.Amount)).ToList();
        if (shop.Products.Any(product => product.Sku == sku)) rewards.AddRange(received);
        if (shop.Offers.FirstOrDefault(one => one.Price is DollarPrice price && price.Sku == sku) is { } offer)
            rewards.AddRange(ParseOffer(offer, transaction, metaData, ref isCompensation));
        if (shop.PremiumBlueprints.FirstOrDefault(one => one.Sku == sku) is { } premium)
            rewards.Add(PremiumRewardContent.Create(metaData, premium.Duration));
        if (shop.BattlepassSeasons.Any(season => season.Sku == sku))
        {
            // Whoever could not use the pass any more got amber.
            isCompensation = received.Count > 0;
            if (isCompensation) rewards.AddRange(received);
            else if (CreateBattlePassReward(metaData) is { } pass) rewards.Add(pass);
        }

        return rewards;
    }

    public static List<BaseRewardContent> OfferToRewardContent(IReadOnlyCollection<IOfferContentPart> parts, IMetaData metaData)
    {
        var parser = new OfferRewardsParser(metaData);
        var givesTharn = parts.Any(part => part is OfferTharnContentPart);
        var rewards = new List<BaseRewardContent>();
        foreach (var part in parts)
        {
            if (((IContentPart)part).Accept(parser) is not { } reward) continue;
            reward.SetOfferContentPart(part);
            if (givesTharn && reward is CommonItemRewardContent item) item.OwnerTharnIsBought = true;
            if (reward is TharnRewardContent tharn) tharn.IsTharnBought = true;
            rewards.Add(reward);
        }

        return rewards;
    }

    /// <param name="events">Tell which items the player has got.</param>
    public static List<BaseRewardContent> OfferToRewardContent(
        IReadOnlyCollection<IOfferContentPart> parts, IEnumerable<IEvent> events, IMetaData metaData)
    {
        var items = events.OfType<ItemGranted>().DistinctBy(granted => granted.ItemBlueprintId)
            .ToDictionary(granted => granted.ItemBlueprintId.Value, granted => granted.ItemId.Value);
        var rewards = OfferToRewardContent(parts, metaData);
        foreach (var reward in rewards.OfType<IItemRewardContent>())
        {
            if (items.TryGetValue(reward.BlueprintId, out var id)) reward.ItemId = id;
        }

        return rewards;
    }

    public static List<BaseRewardContent> ParseWellKnownLootBox(IMetaData metaData, WellKnownLootBoxContent content) => RewardsMerger.Merge(
    [
        .. content.Shards.Select(shard => CreateCurrencyWithShardReward(metaData, shard.Currency, shard.Amount)),
        .. new[] { (TharnCurrency.Soft, content.Soft), (TharnCurrency.Hard, content.Hard), (TharnCurrency.GachaKey, content.Gacha) }
            .Where(money => money.Item2 > 0).Select(money => CurrencyRewardContent.Create(money.Item1, money.Item2)),
    ]);

    public static List<BaseRewardContent> ParseGachaWellKnownLootBox(
        IMetaData metaData, IEnumerable<GachaWellKnownLootBoxContent> contents) =>
        RewardsMerger.Merge(contents.SelectMany(IEnumerable<BaseRewardContent> (content) =>
        [
            .. content.Shards.Select(shard => CreateCurrencyWithShardReward(metaData, shard.Currency, shard.Range.From, shard.Range.To)),
            .. content.Hard.Map(range => CurrencyRangeRewardContent.Create(TharnCurrency.Hard, range.From, range.To)),
            .. content.Soft.Map(range => CurrencyRangeRewardContent.Create(TharnCurrency.Soft, range.From, range.To)),
            .. content.GachaKeys.Map(range => CurrencyRangeRewardContent.Create(TharnCurrency.GachaKey, range.From, range.To)),
        ]));

    public static BaseRewardContent CreateCurrencyWithShardReward(IMetaData metaData, Currency currency, int value) =>
        metaData.Catalog.Shards.FindBy(currency).TryGetValue(out var shard)
            ? TharnShardRewardContent.Create(metaData, shard, value)
            : CurrencyRewardContent.Create(currency, value);

    /// <summary>A random amount.</summary>
    public static BaseRewardContent CreateCurrencyWithShardReward(IMetaData metaData, Currency currency, int minValue, int maxValue) =>
        metaData.Catalog.Shards.FindBy(currency).TryGetValue(out var shard)
            ? TharnShardRangeRewardContent.Create(metaData, shard, minValue, maxValue)
            : CurrencyRangeRewardContent.Create(currency, minValue, maxValue);

    /// <summary>Null while there is no season.</summary>
    public static BattlePassRewardContent? CreateBattlePassReward(IMetaData metaData) =>
        metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.TryGetValue(out var pass)
            ? BattlePassRewardContent.Create(pass.SeasonDescription.EndAt - metaData.MetaServerTime)
            : null;

    private static List<BaseRewardContent> ParseOffer(
        Offer offer, Transaction? transaction, IMetaData metaData, ref bool isCompensation)
    {
        switch (transaction is null ? null : offer.FromTransaction(transaction))
        {
            case CompensationOfferBuyResult compensation:
                isCompensation = true;
                return [CurrencyRewardContent.Create(TharnCurrency.Hard, compensation.HardAmount)];
            case NormalOfferBuyResult bought:
                return OfferToRewardContent(bought.Content.Parts, transaction!.Events.Select(envelope => envelope.Event), metaData);
            default:
                return [];
        }
    }
}
