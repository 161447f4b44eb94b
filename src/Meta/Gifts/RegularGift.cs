/*
 * Works out whether the daily gift can be opened and in which way, from the pending task, the
 * player's count of watched videos and the limit shared through VideoAdGlobal. A free gift takes
 * precedence over one for a video. RegularGiftService asks it before handing out a gift and
 * reports back the videos watched.
 */
namespace Tharn.Meta;

/// <summary>How a player can get the daily gift. The numbers travel in commands.</summary>
public enum RegularGiftKind
{
    Unavailable = 0,
    Free = 1,
    VideoAd = 2,
}

/// <summary>Whether the daily gift can be opened now, and what that takes.</summary>
public sealed class RegularGift(
    RegularGiftSettings regularGiftSettings, ProfileUnion profile, ScheduleUnion schedule, VideoAdGlobal videoAdGlobal)
{
    public const string MakeAvailableTaskIdStr = "make_available_regular_gift";
    public const string NotifyAboutResetTaskIdStr = "notify_about_reset_regular_gift";

    /// <summary>While it is pending, the next free gift is not there yet.</summary>
    public static readonly TaskId MakeAvailableTaskId = new(MakeAvailableTaskIdStr);

    public static readonly TaskId NotifyAboutResetTaskId = new(NotifyAboutResetTaskIdStr);

    public static readonly LootBoxId LootBoxId = LootBoxId.ValueOf("regular_gift");

    /// <summary>
    /// Looked up once, when the object is made; a task scheduled later is not searched for again.
    /// </summary>
    private readonly Option<Schedule.Task> _task = schedule.FindById(MakeAvailableTaskId);
    private readonly IntProperty _videoAdViewCount = new(profile.Attributes, "reg_gift/video_ad/view_count", 0);

    public string Placement => regularGiftSettings.Placement;

    public bool IsReadyToOpen(DateTimeOffset now, out RegularGiftKind kind)
    {
        kind = TimeToOpen(now) == TimeSpan.Zero ? RegularGiftKind.Free
            : HasVideosLeft(videoAdGlobal.IsLimitReachedAt(now)) ? RegularGiftKind.VideoAd
            : RegularGiftKind.Unavailable;
        return kind != RegularGiftKind.Unavailable;
    }

    public TimeSpan TimeToOpen(DateTimeOffset now) => ScheduledTaskUtils.TimeToExpire(_task, now);

    /// <summary>
    /// Ignores the clock of the free gift, so the command handler can still accept a video when
    /// IsReadyToOpen already answers Free.
    /// </summary>
    public bool IsCanBeOpenViaVideoAd() => HasVideosLeft(videoAdGlobal.IsLimitReached);

    public void VideoAdViewed(DateTimeOffset now)
    {
        _videoAdViewCount.Inc(1);
        if (regularGiftSettings.VideoAdDailyLimitAffectsByDailyLimit) videoAdGlobal.VideoAdViewed(now);
    }

    /// <summary>
    /// Runs whenever a new wait for the free gift begins, so the count covers that wait and not a
    /// calendar day.
    /// </summary>
    public void ResetVideoAd() => _videoAdViewCount.Set(0);

    /// <summary>
    /// Both limits must leave room, and each applies only if the settings ask for it. With a limit
    /// of 3, counts of 0 to 2 pass and 3 does not.
    /// </summary>
    private bool HasVideosLeft(bool isCommonLimitReached) =>
        !(regularGiftSettings.VideoAdDailyLimitAffectsByDailyLimit && isCommonLimitReached)
        && !(regularGiftSettings.VideoAdDailyLimit.TryGetValue(out var limit) && _videoAdViewCount.Get() >= limit);
}
