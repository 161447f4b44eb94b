/*
 * Opens the loot box of the line's next step, for currency or a watched video, and books the spin.
 * Both ways fix the step first, open its box, raise the spin count and report last, so the event
 * carries the new total. Videos are counted in a window that begins with its first view, and the
 * line's item stores both that time and the count.
 */
namespace Tharn.Meta;

/// <content>Spinning the line, for a price or a video.</content>
public sealed partial class GachaLine
{
    /// <summary>The time until videos are counted anew.</summary>
    public TimeSpan TimeToReset(DateTimeOffset now)
    {
        // Without a usable first view there is no window to wait for.
        if (!_item.Attributes.GetOptional(AdViewFirstViewAtAttr).TryGetValue(out var firstView) || firstView.AsDateTime().WasWrong(now))
            return TimeSpan.Zero;

        // With a ResetTime of 24 hours, a first view 5 hours ago leaves 19 hours; one 30 hours ago
        // gives zero, not a negative time.
        var left = Description.VideoAd.ResetTime - (now - firstView.AsDateTime());
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public bool IsCanSpinViaVideoAd(DateTimeOffset now)
    {
        if (Description.VideoAd.DailyLimitAffectsByGlobalLimit && _videoAdGlobal.IsLimitReachedAt(now)) return false;

        // The stored count isn't cleared when a window ends, so an old one is read as 0 until the
        // next view replaces it.
        var views = TimeToReset(now) == TimeSpan.Zero ? 0 : VideoAdViewCount;
        // Without a DailyLimit there is no cap of the line's own; with a limit of 3, the third
        // view passes and the fourth doesn't.
        return !Description.VideoAd.DailyLimit.TryGetValue(out var limit) || views < limit;
    }

    public void SpinPayed(
        DateTimeOffset now,
        TharnWallet wallet,
        LootBoxManager manager,
        ExperimentsSnapshot experiments,
        IQuestCounters questCounters,
        ITharnAnalytics analytics,
        TharnAnalyticsTransaction? transaction)
    {
        // Kept in a local because NextSpin is worked out from the spin counts and may name another
        // step once they rise.
        var step = NextSpin;
        // Paid before the box opens, so a withdrawal that throws leaves the box unopened and the
        // count unchanged.
        wallet.Withdraw(step.Price.Amount, step.Price.Currency, analytics, null);
        var lootBoxId = Open(step, manager, experiments, questCounters, analytics, transaction);
        IncreaseSpinsCount(now);
        var currency = step.Price.Currency;
        TrackSpin(analytics, step, lootBoxId, currency == TharnCurrency.GachaKey ? "gacha_keys" : currency.Name);
    }

    public void SpinViaVideoAd(
        DateTimeOffset now,
        LootBoxManager manager,
        ExperimentsSnapshot experiments,
        IQuestCounters questCounters,
        ITharnAnalytics analytics,
        TharnAnalyticsTransaction? transaction)
    {
        if (!IsCanSpinViaVideoAd(now)) throw new TharnException("Gacha can't be spin via video ad. Limit was reached.");

        var step = NextSpin;
        var lootBoxId = Open(step, manager, experiments, questCounters, analytics, transaction);
        ConsumeVideoAdView(now);
        IncreaseSpinsCount(now);
        TrackSpin(analytics, step, lootBoxId, "videoad");
    }

    private static LootBoxId Open(
        GachaLineEntry step,
        LootBoxManager manager,
        ExperimentsSnapshot experiments,
        IQuestCounters questCounters,
        ITharnAnalytics analytics,
        TharnAnalyticsTransaction? transaction)
    {
        // The player's experiment group can decide which box the step gives, so the resolved id is
        // returned for tracking.
        var lootBoxId = step.Content.Resolve(experiments.GetExperimentGroup(TharnExperiments.GachaLootboxId)).Id;
        manager.Open(lootBoxId, analytics, questCounters, removeJokers: true, transaction);
        return lootBoxId;
    }

    private void ConsumeVideoAdView(DateTimeOffset now)
    {
        // Worked out before the first view is overwritten; afterwards the window would look open
        // and the old count would go on.
        var isNewWindow = TimeToReset(now) == TimeSpan.Zero;
        if (isNewWindow || VideoAdViewCount == 0) _item.Attributes.Set(AdViewFirstViewAtAttr, now);

        // From a stored count of 3, a view in an open window gives 4, and one after its end gives
        // 1.
        VideoAdViewCount = isNewWindow ? 1 : VideoAdViewCount + 1;
        if (Description.VideoAd.DailyLimitAffectsByGlobalLimit) _videoAdGlobal.VideoAdViewed(now);
    }

    private void TrackSpin(ITharnAnalytics analytics, GachaLineEntry step, LootBoxId lootBoxId, string paymentType) =>
        analytics.TrackPlayerEvent("gacha_chest_open").Properties
            .Set("chest_id", Kind.Value)
            .Set("chest_preset_id", lootBoxId.Value)
            .Set("roll_number", TotalSpinsCount)
            .Set("roll_type", step.Step.IsEmpty ? "regular" : step.IsSuper ? "super" : "special")
            .Set("payment_type", paymentType);
}
