using Engine;
using Session.Models;
using Tharn.Common.Logger;
using VX.Ads;

namespace Client.VideoAds;

/// <summary>Shows videos of the advertising networks. The game is silent from the start of one until somebody disposes of it.</summary>
/// <param name="networks">Made when the player is known, each with its order: the highest number is asked first.</param>
public sealed class VideoAdsProvider(IAnalyticsService analytics, Func<IEnumerable<(IAdsProvider Provider, int Order)>> networks)
    : IVideoAdsProvider, IDisposable
{
    private const float AdsIsAvailableUpdatePeriod = 1;

    private readonly AdsAgent _adsAgent = new();
    private IVideoAdInstance? _currentAd;
    private float _updateTimer;
    private bool _isInitialized;
    private bool _isAvailable;
    private bool _isAvailabilityRestricted;

    public bool IsAvailable => _isAvailable && !_isAvailabilityRestricted;

    /// <summary>Again for another player.</summary>
    public void Initialize(string playerId)
    {
        _adsAgent.PlayerId = playerId;
        if (_isInitialized) return;
        _isInitialized = true;
        foreach (var (provider, order) in networks()) _adsAgent.RegisterProvider(provider, order);
        _adsAgent.OnAdUnitStarted += (_, _, _) => Move(VideoAdShowState.InProgress, null, 2, "ad_opened");
        _adsAgent.OnAdUnitEnded += (_, _, _, result) => End(result);
        _adsAgent.OnAdRewarded += (_, _) => SendReward();
        _adsAgent.OnAdError += error => Move(VideoAdShowState.Error, error.ErrorMessage, 2, "ad_opened");
        new AnalyticsEventHandler((happened, properties) =>
            analytics.SendEvent(AnalyticsEventHandler.GetDefaultEventName(happened) ?? "velads/unknown", properties)).Subscribe(_adsAgent);
        _adsAgent.Initialize();
        _isAvailable = _adsAgent.IsReady(AdUnit.Video);
        Log.Debug("VideoAdsProvider has been initialized");
    }

    /// <summary>For developers, who want to see the game without videos.</summary>
    public void SetAvailabilityRestriction(bool restrict) => _isAvailabilityRestricted = restrict;

    /// <param name="deltaTime">Seconds of real time.</param>
    public void Update(float deltaTime)
    {
        _updateTimer -= deltaTime;
        if (_updateTimer > 0) return;
        LookForVideos();
    }

    public IVideoAdInstance Show(string placement)
    {
        Runtime.Current.Sound.Suspend();
        var ad = new VideoAdInstance(placement);
        var problem = !IsAvailable ? "IsAvailable == false" : _currentAd is not null ? "Another ad is active" : null;
        if (problem is not null)
        {
            (ad.State, ad.Result) = (VideoAdShowState.Error, problem);
            SendVideoAdFunnelEvent(ad, 1, "start");
            return ad;
        }

        _currentAd = ad;
        SendVideoAdFunnelEvent(ad, 1, "start");
        try
        {
            _adsAgent.Show(AdUnit.Video, placement, null, Fail);
        }
        catch (Exception exception)
        {
            // Whoever asked disposes of it, and gives the game its sound back.
            Log.Exception(exception);
            Fail(exception);
        }

        return ad;

        void Fail(Exception exception) => Move(VideoAdShowState.Error, "Failed to show: " + exception.Message, 1, "start");
    }

    public void DisposeAd(IVideoAdInstance ad)
    {
        Runtime.Current.Sound.Resume();
        if (ad != _currentAd) ad.Result = _currentAd is null ? "Current ad == null" : "Ad != current ad";
        else if (ad.State == VideoAdShowState.InProgress) ad.Result = "Ad is in progress";
        ad.State = VideoAdShowState.Dispose;
        SendVideoAdFunnelEvent(ad, 6, "ad_disposed");
        if (ad == _currentAd) _currentAd = null;
        // Who asks right afterwards must not hear how it was during the video.
        LookForVideos();
    }

    public void SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step)
    {
        var parameters = new Dictionary<string, object>
        {
            ["event_id"] = instance.Id, ["placement"] = instance.Placement, ["step_number"] = stepNumber, ["step"] = step,
        };
        if (instance.State == VideoAdShowState.PostProcess) parameters["result"] = "success";
        else if (instance.State == VideoAdShowState.Error) parameters["result"] = "error_" + instance.Result;
        analytics.SendEvent("video_ad_funnel", parameters);
    }

    public void Dispose() => _adsAgent.Dispose();

    private void LookForVideos() => (_updateTimer, _isAvailable) = (AdsIsAvailableUpdatePeriod, _adsAgent.IsReady(AdUnit.Video));

    /// <summary>Who closes a video before its end has not earned what it pays for.</summary>
    private void End(AdShowResult result)
    {
        if (result is AdShowResult.Finished or AdShowResult.Clicked) Move(VideoAdShowState.Success, null, 3, "ad_closed");
        else Move(VideoAdShowState.Error, _currentAd?.Result ?? result.ToString(), 3, "ad_closed");
    }

    private void Move(VideoAdShowState state, string? result, int stepNumber, string step)
    {
        if (_currentAd is not { } ad) return;
        (ad.State, ad.Result) = (state, result);
        SendVideoAdFunnelEvent(ad, stepNumber, step);
    }

    private void SendReward()
    {
        if (_currentAd is not { } ad) return;
        analytics.SendEvent("ironsource_ad_rewarded",
            new Dictionary<string, object> { ["event_id"] = ad.Id, ["placement"] = ad.Placement });
    }
}
