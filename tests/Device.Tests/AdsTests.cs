/*
 * Checks how the ads agent picks a provider, how a showing is reported to analytics and how
 * loading is retried. MadeUpNetwork stands in for the ad network behind the IronSource provider
 * and sends events when Tell is called, while LocalAds plays its showings by itself. Listen turns
 * the agent's events into text lines in _events, and error messages go to _errors. Results arrive
 * with later frames, so the runtime has to be stepped before they are compared.
 */
using Client.Testing;
using Engine;
using VX.Ads;
using VX.NativeServices;

namespace Device.Tests;

public sealed class AdsTests : IDisposable
{
    private const int ToItsEnd = -1;

    private readonly Runtime _runtime = new();
    private readonly MadeUpNetwork _network = new();
    private readonly List<string> _events = [];
    private readonly List<string> _errors = [];

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void TheNextNetworkIsAskedOnlyWhereTheFirstHasNothing()
    {
        var first = new LocalAds(new ScriptedSheet(ToItsEnd, ToItsEnd), key => key);
        using var agent = Listen(new AdsAgent());
        // The larger number is asked first: Ostrel with 5 goes before IronSource with 1.
        agent.RegisterProvider(new AdsProviderIronSource(_network, "key", [AdUnit.Video]), 1)
            .RegisterProvider(new AdsProviderOstrel(new() { [AdUnit.Video] = first }), 5);
        // Asked before Initialize, so it ends in the first of the two expected errors.
        agent.Show(AdUnit.Video, "Shop", null, error => _errors.Add(error.Message));
        agent.Initialize();
        Show(agent);
        // With Ostrel empty, the next showing falls to IronSource. It has a start but no end
        // below, because nobody tells the made-up network to close it.
        first.HasSupply = false;
        Show(agent);
        agent.UnregisterAllProviders();
        Show(agent);
        Assert.Equal(["Call Initialize first", "AdUnit not available for all providers"], _errors);
        Assert.Equal(
            [
                "velads/show_start ad_provider=ostrel, ad_type=rewarded_video, placement=Shop",
                "velads/show_end ad_provider=ostrel, ad_type=rewarded_video, placement=Shop, result=view_full",
                "velads/show_start ad_provider=ironsource, ad_type=rewarded_video, placement=Shop",
            ],
            _events);
    }

    [Theory]
    [InlineData("view_full", AdEventKind.Opened, AdEventKind.Rewarded, AdEventKind.Closed)]
    [InlineData("view_skip", AdEventKind.Closed)]
    [InlineData("install", AdEventKind.Clicked, AdEventKind.Rewarded, AdEventKind.Closed)]
    [InlineData("fail", AdEventKind.ShowFailed)]
    public void AShowingEndsOnceAndWithAllThatIsKnownOfIt(string result, params AdEventKind[] happened)
    {
        using var agent = Listen(new AdsAgent().RegisterProvider(new AdsProviderIronSource(_network, "key", [AdUnit.Video]), 1)
            .Initialize());
        Show(agent);
        // Drops the start of the showing, so that a failure's error line comes first in the list.
        _events.Clear();
        foreach (var kind in happened) _network.Tell(AdUnit.Video, kind);
        // One Closed more than the showing needs. Single below throws if this leads to a second
        // show_end.
        _network.Tell(AdUnit.Video, AdEventKind.Closed);
        if (result == "fail")
            Assert.Equal("velads/error error_details=No film, error_code=3, ad_provider=ironsource, ad_type=rewarded_video", _events[0]);
        // The strongest event decides the result: a click gives "install" even when a reward
        // follows, a reward gives "view_full", and a bare close gives "view_skip".
        Assert.Equal(
            "velads/show_end ad_provider=ironsource, ad_type=rewarded_video, country=DE, ab=, auction_id=null, ad_network=unknown, segment_name=, "
            + "instance_id=null, instance_name=null, revenue=0.5, precision=null, lifetime_revenue=0, encrypted_cpm=, ad_unit=unknown, placement=Shop, "
            + $"result={result}",
            _events.Single(line => line.StartsWith("velads/show_end", StringComparison.Ordinal)));
    }

    [Fact]
    public void AnInterstitialThatDoesNotComeIsTriedThreeTimesAndThenWhenSomebodyAsks()
    {
        _network.HasSupply = false;
        var provider = new AdsProviderIronSource(_network, "key", [AdUnit.Interstitial]);
        provider.Initialize("player");
        // Five failures are reported, but only three loads may have been made in all: the retries
        // stop there.
        for (var failure = 0; failure < 5; failure++) _network.Tell(AdUnit.Interstitial, AdEventKind.LoadFailed);
        Assert.Equal(3, _network.Loads);
        // The question itself starts the fourth load, although the answer is still that nothing is
        // available.
        Assert.Equal(AdPlacementState.NotAvailable, provider.GetState(AdUnit.Interstitial, null));
        Assert.Equal(4, _network.Loads);
    }

    [Fact]
    public void APlaceWithoutVideosEndsWhatWasAskedFor()
    {
        var provider = new AdsProviderIronSource(_network, "key", [AdUnit.Video, AdUnit.OfferWall]);
        provider.Initialize("player");
        AdEventArgs? ended = null;
        var shown = provider.Show(AdUnit.Video, "notavailable", null, error => _errors.Add(error.Message),
            (args, result) => ended = result == AdShowResult.Failed ? args : null);
        // Show must return before the end is reported, so that the caller already holds the
        // arguments it will be called back with.
        Assert.Null(ended);
        _runtime.Step(0.1);
        Assert.Same(shown, ended);
        Assert.Equal(["Placement notavailable is not available"], _errors);
        // The provider was given this unit when it was made, but still answers that it does not
        // support it.
        Assert.Equal(AdPlacementState.NotSupported, provider.GetState(AdUnit.OfferWall, null));
        // Called for its effect on the network: a placement the network does not know is replaced
        // by the default one.
        provider.GetState(AdUnit.Video, "NoPlacement");
        Assert.Equal("DefaultRewardedVideo", _network.AskedPlacement);
    }

    private void Show(AdsAgent agent)
    {
        agent.Show(AdUnit.Video, "Shop", null, error => _errors.Add(error.Message));
        // Three frames give the provider time to deliver its callbacks before the next step of the
        // test.
        for (var frame = 0; frame < 3; frame++) _runtime.Step(0.1);
    }

    /// <summary>Twice, as whoever is not sure may do.</summary>
    private AdsAgent Listen(AdsAgent agent)
    {
        // Values are written in the invariant culture, so a revenue of 0.5 keeps its point on
        // machines that would write a comma.
        var handler = new AnalyticsEventHandler((happened, properties) => _events.Add(
            $"{AnalyticsEventHandler.GetDefaultEventName(happened)} {string.Join(", ", properties.Select(one => FormattableString.Invariant($"{one.Key}={one.Value}")))}"));
        handler.Subscribe(agent);
        // The second subscription must change nothing; otherwise each expected line would appear
        // twice.
        handler.Subscribe(agent);
        return agent;
    }
}
