/*
 * Turns what an AdsAgent reports into statistics events and hands each to the delegate given to
 * the constructor. Subscribe hangs three private handlers on the agent; each builds a new
 * dictionary of properties, start and end from the same base, and passes it on at once with an
 * AdsEvent. The delegate gets the enum value, not a text; GetDefaultEventName is there for whoever
 * needs the name.
 */
namespace VX.Ads;

/// <summary>Tells the statistics what an agent shows.</summary>
/// <param name="trackEventAction">Takes what happened, and what is known of it.</param>
public sealed class AnalyticsEventHandler(Action<AnalyticsEventHandler.AdsEvent, Dictionary<string, object>> trackEventAction)
{
    public enum AdsEvent
    {
        /// <summary>
        /// Told for interstitials and offer walls too; ad_type tells them apart.
        /// </summary>
        VideoStated = 0,
        VideoEnded = 1,
        Error = 2,
    }

    private const string Unknown = "unknown";

    /// <summary>Null for an event without a name.</summary>
    public static string? GetDefaultEventName(AdsEvent adsEvent) => adsEvent switch
    {
        AdsEvent.VideoStated => "velads/show_start",
        AdsEvent.VideoEnded => "velads/show_end",
        AdsEvent.Error => "velads/error",
        _ => null,
    };

    /// <summary>Once or more often: each event is told once.</summary>
    public void Subscribe(AdsAgent adsAgent)
    {
        // Removing a handler that is not there does nothing, so this is harmless the first time
        // and keeps a second call from telling each event twice. It also stops a null agent.
        Unsubscribe(adsAgent);
        adsAgent.OnAdUnitStarted += TellStart;
        adsAgent.OnAdUnitEnded += TellEnd;
        adsAgent.OnAdError += TellError;
    }

    public void Unsubscribe(AdsAgent adsAgent)
    {
        ArgumentNullException.ThrowIfNull(adsAgent);
        adsAgent.OnAdUnitStarted -= TellStart;
        adsAgent.OnAdUnitEnded -= TellEnd;
        adsAgent.OnAdError -= TellError;
    }

    private static string Name(AdUnit unit) => unit switch
    {
        AdUnit.Video => "rewarded_video",
        AdUnit.Interstitial => "interstitial",
        AdUnit.OfferWall => "offerwall",
        _ => Unknown,
    };

    private static Dictionary<string, object> Describe(IAdsProvider provider, string? placement, AdEventArgs args)
    {
        var properties = new Dictionary<string, object> { ["ad_provider"] = provider.Name, ["ad_type"] = Name(args.AdUnit) };
        // The network's parameters may replace ad_provider and ad_type, since they are written
        // later; placement follows them, so a parameter of that name is overwritten.
        foreach (var (key, value) in args.AdParams) properties[key] = value;
        properties["placement"] = placement ?? Unknown;
        return properties;
    }

    private void TellStart(IAdsProvider provider, string? placement, AdEventArgs args) =>
        trackEventAction(AdsEvent.VideoStated, Describe(provider, placement, args));

    private void TellEnd(IAdsProvider provider, string? placement, AdEventArgs args, AdShowResult result)
    {
        var properties = Describe(provider, placement, args);
        properties["result"] = result switch
        {
            AdShowResult.Skipped => "view_skip",
            AdShowResult.Finished => "view_full",
            AdShowResult.Failed => "fail",
            AdShowResult.Clicked => "install",
            _ => Unknown,
        };
        trackEventAction(AdsEvent.VideoEnded, properties);
    }

    private void TellError(AdException error)
    {
        var properties = new Dictionary<string, object>
        {
            ["error_details"] = error.ErrorMessage, ["error_code"] = error.ErrorCode, ["ad_provider"] = error.ProviderName,
            ["ad_type"] = Name(error.AdUnit),
        };
        // The key is left out, not sent empty, when the error names no ad unit.
        if (!string.IsNullOrEmpty(error.AdUnitId)) properties["ad_unit_id"] = error.AdUnitId;
        trackEventAction(AdsEvent.Error, properties);
    }
}
