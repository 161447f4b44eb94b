using Engine;
using Session.Preferences;
using Tharn.Startup;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>What the start-up of a player's client asks of the device's services, before anybody hears of the player.</summary>
/// <param name="Quit">For a player who does not accept the agreement.</param>
public sealed record DeviceStartup(
    IPublisherSdk Publisher, OstrelService Ostrel, TharnDidomiWrapper Consent, AgeGate AgeGate, Tallyo Tallyo, ICommonData CommonData, Action Quit)
{
    public required PublisherAccount Account { get; init; }

    public required LaunchSettings.Preset Preset { get; init; }

    /// <summary>How long a service may stay silent. The player himself may think as long as he wants.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(10);

    public Task StartTallyo() => Tallyo.Setup(Preset.TallyoToken, limitedTracking: true, DeviceFacts.Read()).WaitAsync(Patience);

    public Task CheckAge() => AgeGate.Check(Account, Preset.AsksForAge ? null : Patience);

    public async Task CheckAgreement(IStateAnalysis? analytics)
    {
        if (await Publisher.ShouldShowAgreement(Account).WaitAsync(Patience) == AgreementReason.None)
        {
            CommonData.GdprWasShown = false;
            return;
        }

        analytics?.SendEvent("GdprEvent", new Dictionary<string, string> { ["show_agreement"] = "true" }, flush: true);
        if (await Publisher.ShowAgreement())
        {
            CommonData.GdprWasShown = true;
            return;
        }

        Quit();
        await Task.Delay(Timeout.Infinite);
    }

    public Task AskForConsent() => Consent.InitializeAndShow(Preset.DidomiNoticeId, Preset.DidomiApiKey, Patience);

    public Task StartPublisher() => Ostrel.Initialize(Account).WaitAsync(Patience);

    /// <summary>The player's choice is known now.</summary>
    public Task Authorize()
    {
        Tallyo.SetLimitedTracking(false);
        return Task.CompletedTask;
    }
}
