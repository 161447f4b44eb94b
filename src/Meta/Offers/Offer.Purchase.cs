using Nexarch.Domain.Events;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <content>Buying an offer, and reading from the stored operation what came of it.</content>
public sealed partial class Offer
{
    private static readonly BundlePath CompensationAttr = "compensation";

    Option<TharnAnalyticsTransaction> IContentSource.DetailTransaction =>
        Option.Some(new TharnAnalyticsTransaction("shop_offer", Id.Value));

    Option<TharnAnalyticsTransaction> IContentSource.PointsTransaction =>
        Option.Some(new TharnAnalyticsTransaction("offer_reward", Id.Value));

    PointsSource IContentSource.PointsSource => PointsSource.Buy;

    /// <summary>
    /// Takes the price, unless it was paid in a store, and gives the content; or hard currency if the player can't use some part of it any
    /// more. For an offer that costs videos it counts one, and gives the content for the last. Who calls has to see that the offer runs.
    /// </summary>
    public void Buy(DateTimeOffset now, ITharnAnalytics analytics, TharnWallet wallet, IMutableBundle transactionAttributes)
    {
        if (Price is AdPrice videos && !WatchVideo(videos, now)) return;

        var mayReceive = new MayReceiveContentVisitor(Content, _inventory, _battlepassManager, now);
        var compensate = !Content.Parts.Cast<IContentPart>().All(part => part.Accept(mayReceive));
        var transaction = new TharnAnalyticsTransaction(ResolveAnalyticsTransactionType() + (compensate ? "_collision" : ""), Id.Value);
        if (Price is TharnCurrencyPrice price)
        {
            wallet.Withdraw(price.Price, out var spent);
            analytics.TrackOutcome(spent.Select(money => (Resource)money), transaction: transaction);
        }

        Item.Attributes.Set(BuyCountAttr, CurrentBuyCount + 1);
        Complete = CurrentBuyCount >= BuyLimit;
        transactionAttributes.Set(CompleteAttr, true);
        transactionAttributes.Set(CompensationAttr, compensate);
        if (compensate)
        {
            var money = new Money(TharnCurrency.Hard, CompensationHard);
            wallet.Grant(money, CurrencySource.Paid);
            analytics.TrackIncome(money, transaction);
            return;
        }

        var receiver = new DefaultReceiveContentVisitor(
            now, wallet, _catalog, _profile, _inventory, _battlepassManager, this, transaction, analytics);
        foreach (var part in Content.Parts.OrderBy(part => part is OfferTharnContentPart ? 0 : 1).Cast<IContentPart>())
            part.Accept(receiver);
    }

    public string ResolveAnalyticsTransactionType() => Price switch
    {
        TharnCurrencyPrice price => $"shop_offer_{price.Price.Currency.Name}",
        AdPrice => "videoad_offer",
        Meta.DollarPrice => "shop_offer",
        _ => throw new InvalidOperationException($"Unexpected price type: {Price.GetType().Name}"),
    };

    /// <summary>What a stored purchase of this offer gave.</summary>
    public IOfferBuyResult FromTransaction(Transaction transaction)
    {
        if (transaction.Attributes.GetOptional(CompleteAttr).IsEmpty) return new InProgressOfferBuyResult();

        return IsNotCompensation(transaction) ? new NormalOfferBuyResult(Content) : new CompensationOfferBuyResult(CompensationHard);
    }

    /// <summary>Old purchases don't say it; there the offer's creature, if it has one, must have been granted.</summary>
    public bool IsNotCompensation(Transaction transaction)
    {
        if (transaction.Attributes.GetBoolOptional(CompensationAttr).TryGetValue(out var compensated)) return !compensated;

        return Content.Parts.OfType<OfferTharnContentPart>().FirstOrDefault() is not { } tharn
            || transaction.Events.Any(envelope => envelope.Stage == OperationStage.HandleCommand
                && envelope.Event is ItemGranted granted
                && granted.ItemBlueprintId == tharn.Tharn.Id);
    }

    /// <summary>Tells whether it was the last one.</summary>
    private bool WatchVideo(AdPrice price, DateTimeOffset now)
    {
        if (price.CurrentViewsCount >= price.TargetViewsCount) return false;
        if (_offerVideoAd.IsLimitReachedAt(now)) throw new TharnException("Can't count the offer's video, because view limit is reached.");

        _offerVideoAd.RegisterView(now);
        Item.Attributes.Set(AdViewCountAttr, price.CurrentViewsCount + 1);
        return price.CurrentViewsCount + 1 >= price.TargetViewsCount;
    }
}
