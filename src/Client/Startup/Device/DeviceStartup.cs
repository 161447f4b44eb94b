using Client.Support;
using Client.Texts;
using Engine;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>What the start-up of a player's client asks of the device's services, before anybody hears of the player.</summary>
/// <param name="Quit">For a player who does not accept the agreement.</param>
public sealed record DeviceStartup(
    IPublisherSdk Publisher, OstrelService Ostrel, TharnDidomiWrapper Consent, AgeGate AgeGate, Tallyo Tallyo, ICommonData CommonData,
    Action Quit)
{
    public required PublisherAccount Account { get; init; }

    public AgreementWindow Agreement { get; init; } = new();

    public required LaunchSettings.Preset Preset { get; init; }

    /// <summary>On which the services ask the player.</summary>
    public required ISheet Sheet { get; init; }

    /// <summary>How long a service may stay silent. The player himself may think as long as he wants.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(10);

    /// <summary>The publisher's service is left alone for so long: it goes on settling after it has answered.</summary>
    public TimeSpan PublisherTime { get; init; } = TimeSpan.FromSeconds(0.5);

    /// <summary>Null in a test without one.</summary>
    public PlatformManagement? Platform { get; init; }

    /// <summary>Null where nobody wants to know by which advertisement the player has come.</summary>
    public IInstallAttribution? Attribution { get; init; }

    /// <summary>The way to the support desk, which is opened last.</summary>
    public ISupportWrapper Support { get; init; } = new FakeSupportWrapper();

    /// <summary>The session tells by which message the player has come, if by any.</summary>
    public async Task StartTallyo()
    {
        await Tallyo.Setup(Preset.TallyoToken, limitedTracking: true, DeviceFacts.Read()).WaitAsync(Patience);
        Tallyo.TrackSession(new Dictionary<string, object?> { ["push_id"] = Platform?.GetLaunchPushParam("category") });
        Log.Info("Client Tallyo initialized");
    }

    /// <summary>The log tells that there is an address for messages, and not which one.</summary>
    public Task StartMessaging()
    {
        if (Platform?.Messaging is not { } messaging) return Task.CompletedTask;
        messaging.OnTokenRegistered += Note;
        if (messaging.DeviceToken is { Length: > 0 } token) Note(token);
        return Task.CompletedTask;

        static void Note(string token) =>
            Log.Debug("[FirebaseMessagingInitState] Received Firebase Messaging Registration Token: " + LaunchSettings.Preset.Mask(token));
    }

    /// <summary>Both services that count call this installation by the same name, as soon as it has one.</summary>
    public Task StartAttribution()
    {
        if (Attribution is not { } attribution) return Task.CompletedTask;
        attribution.Start(Preset.AppsFlyerDevKey);
        _ = Name();
        return Task.CompletedTask;

        async Task Name()
        {
            try
            {
                attribution.SetCustomerUserId(await Tallyo.GetDeviceKeyAsync() is { Length: > 0 } key ? key : "devicekey_is_null_or_empty");
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    public Task StartSupport()
    {
        Support.Initialize();
        return Task.CompletedTask;
    }

    public Task CheckAge() => AgeGate.Check(Account, Patience);

    /// <summary>Ends only for who has accepted it or need not: nobody plays without, whatever kept it from him.</summary>
    public async Task CheckAgreement(IStateAnalysis? analytics)
    {
        while (true)
        {
            try
            {
                if (await Agree(analytics)) return;
                break;
            }
            catch (Exception trouble)
            {
                Log.Exception(trouble);
                var answer = await Sheet.Ask(new SheetQuestion(
                    LocalizationWrapper.Localize("tos.header"), LocalizationWrapper.Localize("tos.trouble", Explain(trouble)),
                    LocalizationWrapper.Localize("tos.again"), LocalizationWrapper.Localize("passage.close")));
                if (answer.Button != 0) break;
            }
        }

        Quit();
        await Task.Delay(Timeout.Infinite);
    }

    public Task AskForConsent() => Consent.InitializeAndShow(Preset.DidomiNoticeId, Preset.DidomiApiKey, Sheet, Patience);

    public Task StartPublisher() => Ostrel.Initialize(Account.Check()).WaitAsync(Patience);

    /// <summary>The player's choice is known now.</summary>
    public Task Authorize()
    {
        Tallyo.SetLimitedTracking(false);
        return Task.CompletedTask;
    }

    /// <summary>False for a player who has refused.</summary>
    private async Task<bool> Agree(IStateAnalysis? analytics)
    {
        // A game without a publisher has nothing to ask, unless its settings say otherwise.
        if (Account == PublisherAccount.None && !Preset.AsksForAgreement) return true;
        // He may have accepted it in a run that ended before the backend heard of it.
        if (await Publisher.ShouldShowAgreement(Account.Check()).WaitAsync(Patience) == AgreementReason.None) return true;
        analytics?.SendEvent("GdprEvent", new Dictionary<string, bool> { ["show_agreement"] = true }, flush: true);
        if (!await Sheet.Await(Publisher.ShowAgreement(Agreement), Patience)) return false;
        return CommonData.GdprWasShown = true;
    }

    private static string Explain(Exception trouble) => LocalizationWrapper.Localize(trouble switch
    {
        TimeoutException => "tos.trouble.silent",
        InvalidDataException => "tos.trouble.settings",
        _ => "tos.trouble.strange",
    });
}
