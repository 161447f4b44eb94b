namespace VX.Ads;

/// <summary>Tells the statistics what an agent shows.</summary>
public static class AdAnalytics
{
    /// <param name="track">Takes the event's name and its properties.</param>
    public static void Subscribe(AdsAgent agent, Action<string, Dictionary<string, object?>> track)
    {
        agent.OnAdUnitStarted += (provider, placement, args) => track("velads/show_start", Describe(provider, placement, args));
        agent.OnAdUnitEnded += (provider, placement, args, result) =>
        {
            var properties = Describe(provider, placement, args);
            properties["result"] = result switch
            {
                AdShowResult.Skipped => "view_skip",
                AdShowResult.Finished => "view_full",
                AdShowResult.Failed => "fail",
                AdShowResult.Clicked => "install",
                _ => "unknown",
            };
            track("velads/show_end", properties);
        };
        agent.OnAdError += error =>
        {
            var properties = new Dictionary<string, object?>
            {
                ["error_details"] = error.ErrorMessage, ["error_code"] = error.ErrorCode, ["ad_provider"] = error.ProviderName,
                ["ad_type"] = Name(error.AdUnit),
            };
            if (!string.IsNullOrEmpty(error.AdUnitId)) properties["ad_unit_id"] = error.AdUnitId;
            track("velads/error", properties);
        };
    }

    private static string Name(AdUnit unit) => unit switch
    {
        AdUnit.Video => "rewarded_video",
        AdUnit.Interstitial => "interstitial",
        AdUnit.OfferWall => "offerwall",
        _ => "unknown",
    };

    private static Dictionary<string, object?> Describe(IAdsProvider provider, string? placement, AdEventArgs args)
    {
        var properties = new Dictionary<string, object?> { ["ad_provider"] = provider.Name, ["ad_type"] = Name(args.AdUnit) };
        foreach (var (key, value) in args.AdParams) properties[key] = value;
        properties["placement"] = placement ?? "unknown";
        return properties;
    }
}
