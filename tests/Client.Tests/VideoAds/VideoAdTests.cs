/*
 * Checks which endings of a video ad count as a success and which text the others leave in Result.
 * Each test sets up an ad network, wraps it in AdsProviderIronSource and hands it to Watch, which
 * shows one ad through VideoAdsProvider and lets five frames pass before the outcome is read.
 */
using Client.Testing;
using Client.VideoAds;
using Engine;
using Session.Analytics;
using VX.Ads;
using VX.NativeServices;

namespace Client.Tests;

public sealed class VideoAdTests : IDisposable
{
    /// <summary>
    /// The answers that ScriptedSheet is given: with -1 the video counts as watched, with 0 it ends
    /// as "Skipped".
    /// </summary>
    private const int ToItsEnd = -1;
    private const int Closed = 0;

    private readonly Runtime _runtime = new();

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData(ToItsEnd, true, VideoAdShowState.Success, null)]
    [InlineData(Closed, true, VideoAdShowState.Error, "Skipped")]
    [InlineData(ToItsEnd, false, VideoAdShowState.Error, "IsAvailable == false")]
    public void OnlyAVideoThatWasWatchedToItsEndIsRewarded(int button, bool hasSupply, VideoAdShowState state, string? result)
    {
        var network = new LocalAds(new ScriptedSheet(button), key => key) { HasSupply = hasSupply };
        var ad = Watch(new AdsProviderIronSource(network, "key", [AdUnit.Video]));
        Assert.Equal((state, result), (ad.State, ad.Result));
    }

    [Fact]
    public void AVideoThatFailsIsNotRewarded()
    {
        // The failure is posted to the main thread, so it does not arrive inside the call that
        // shows the ad but in a later step.
        var network = new MadeUpNetwork
        {
            Shows = static (self, unit) =>
            Runtime.Current.MainThread.Post(() => self.Tell(unit, AdEventKind.ShowFailed))
        };
        var ad = Watch(new AdsProviderIronSource(network, "key", [AdUnit.Video]));
        Assert.Equal((VideoAdShowState.Error, "No film"), (ad.State, ad.Result));
    }

    /// <summary>Whoever asked can give the game its sound back.</summary>
    [Fact]
    public void ANetworkThatBreaksDownStopsNobody()
    {
        using var log = EngineLog.Record();
        // Thrown straight out of the call that shows the ad. It has to come back as an error
        // state, or whoever waits for the ad would never get an answer.
        var network = new MadeUpNetwork { Shows = static (_, _) => throw new InvalidOperationException("Broken") };
        var ad = Watch(new AdsProviderIronSource(network, "key", [AdUnit.Video]));
        Assert.Equal((VideoAdShowState.Error, "Failed to show: Broken"), (ad.State, ad.Result));
    }

    private IVideoAdInstance Watch(IAdsProvider network)
    {
        // Disposed on return, while the tests read State and Result afterwards.
        using var provider = new VideoAdsProvider(new AnalyticsService(), () => [(network, 1)]);
        provider.Initialize("player");
        var ad = provider.Show("Cinema");
        for (var frame = 0; frame < 5; frame++) _runtime.Step(0.1);
        return ad;
    }
}
