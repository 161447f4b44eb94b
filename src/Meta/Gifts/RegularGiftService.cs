/*
 * Opens the daily gift's loot box and updates what decides when the next one is ready. Init starts
 * the first wait. Receive checks readiness, reports to analytics and opens the box, then counts a
 * video or starts a new wait, depending on the kind. Every new wait goes through
 * ScheduleAvailability, which also clears the video count.
 */
namespace Tharn.Meta;

/// <summary>Hands out the daily gift and sets the clock for the next one.</summary>
public sealed class RegularGiftService(
    ITharnCatalog catalog,
    ExperimentsSnapshot experiments,
    ISchedule schedule,
    ProfileUnion profile,
    VideoAdGlobal videoAdGlobal,
    RegularGiftSettings regularGiftSettings)
{
    private static readonly TharnAnalyticsTransaction RegularGiftReceived = new("daily_chest", "daily_chest_get");
    private static readonly TharnAnalyticsTransaction RegularGiftOpened = new("daily_chest", "daily_chest_open");

    private readonly RegularGift _regularGift = new(regularGiftSettings, profile, new ScheduleUnion(schedule), videoAdGlobal);

    /// <summary>A new player waits for the first gift too.</summary>
    public void Init() => ScheduleAvailability(withNotification: false);

    public void Receive(
        LootBoxManager lootBoxManager, IQuestCounters questCounters, ITharnAnalytics analytics, DateTimeOffset now, RegularGiftKind kind)
    {
        // Asks only whether some gift is ready and drops which kind; matching the requested kind
        // is up to the caller, as ReceiveRegularGiftCommandHandler does.
        if (!_regularGift.IsReadyToOpen(now, out _)) throw new TharnException("Gift is not available yet");
        // The gift is opened as soon as it is received, so income and outcome are tracked as a
        // pair that cancels out.
        analytics.TrackIncome(Resource.RegularGift, RegularGiftReceived);
        analytics.TrackOutcome(Resource.RegularGift, RegularGiftOpened);
        lootBoxManager.Open(RegularGift.LootBoxId, analytics, questCounters, removeJokers: true, RegularGiftOpened);
        // A video leaves the clock of the free gift running, and only a free gift starts it anew.
        // Other kinds are not accepted; the handler turns Unavailable into Free beforehand.
        switch (kind)
        {
            case RegularGiftKind.VideoAd:
                _regularGift.VideoAdViewed(now);
                break;
            case RegularGiftKind.Free:
                ScheduleAvailability(withNotification: true);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(kind), kind, null);
        }
    }

    private void ScheduleAvailability(bool withNotification)
    {
        schedule.ScheduleTask(RegularGift.MakeAvailableTaskId, ReadonlyBundle.Empty, regularGiftSettings.DelayBetweenFreeGifts);
        if (withNotification
            && regularGiftSettings.ResetNotificationDescription.IsExists
            && catalog.PushNotificationSettings.IsEnabled(experiments))
        {
            // Uses the same delay as the task above, so the notification falls due together with
            // the gift.
            schedule.ScheduleBackgroundTask(
                RegularGift.NotifyAboutResetTaskId, ReadonlyBundle.Empty, regularGiftSettings.DelayBetweenFreeGifts);
        }

        _regularGift.ResetVideoAd();
    }
}
