/*
 * Takes the start-up states of a device from idle to complete on local services, and checks what
 * the player is asked, what analytics hear and whether the game may begin. Run builds services,
 * states and model and steps them until the model is complete or the outcome expected in its place
 * has lasted a while. _stored, _preferences and _ads stay for the whole test, so a second Run is
 * the next start of the same installation. ScriptedSheet presses the player's buttons and notes
 * each question in Asked. Publisher passes calls on to a LocalConsent, or lets them fail, stay
 * silent or show nothing.
 */
using Client.Startup;
using Client.Testing;
using Engine;
using Session.Analytics;
using Session.Preferences;
using Tharn.Startup;
using VX.NativeServices;

namespace Client.Tests;

public sealed class DeviceStartupTests : IDisposable
{
    private const DeviceQuestions All = DeviceQuestions.Age | DeviceQuestions.Agreement | DeviceQuestions.Purposes;
    /// <summary>
    /// Numbers of the buttons, given to ScriptedSheet in the order in which they are pressed.
    /// </summary>
    private const int Accepts = 0;
    private const int Refuses = 1;

    /// <summary>Made within the test: what its player leaves open must not be waited for.</summary>
    private Runtime? _runtime;
    private readonly StoredPreferences _stored = new();
    private readonly PrefsDataProvider _preferences = PrefsDataProvider.InMemory();
    /// <summary>
    /// Its Choices["consent"] is the outcome that tests read: "true" or "false", as the ads were
    /// told. It has a sheet of its own, so it takes no press from a test's script.
    /// </summary>
    private readonly LocalAds _ads = new(new ScriptedSheet(), key => key);
    private readonly List<string> _told = [];

    public void Dispose() => _runtime?.Dispose();

    [Fact]
    public void APlayerIsAskedNothingUnlessASettingWantsIt()
    {
        var sheet = new ScriptedSheet();
        Assert.True(Run(new Publisher(sheet, _stored, DeviceQuestions.None), sheet));
        Assert.Empty(sheet.Asked);
        // With nothing to ask, the ads are told "true". GdprWasShown stays false, as no agreement
        // was shown.
        Assert.Equal((false, "true"), (_preferences.CommonData.GdprWasShown, _ads.Choices["consent"]));
    }

    [Fact]
    public void WhatIsAskedIsAskedOnceAndRemembered()
    {
        var sheet = new ScriptedSheet(Accepts, Accepts, Accepts);
        Assert.True(Run(new Publisher(sheet, _stored, All), sheet));
        Assert.Equal(["device.age.header", "tos.header", "device.purposes.header"], sheet.Asked.Select(question => question.Title));
        // The events come in the order of the states in Run: age, agreement, purposes, Ostrel,
        // AppsFlyer. The list is exact, so a state that changes place or tells one thing more
        // fails here.
        Assert.Equal(
            [
                "OSTREL_AGE_GATE_STATUS error= duration=0 AgeLower=18 UserLegalStatus=verified", "GdprEvent show_agreement=true",
                "client/tcf_started",
                "client/tcf_success_inited take_time tcf_region=true",
                "client/tcf_status place=start permission_type=ads permission_status=0",
                "client/tcf_status place=start permission_type=personalized_ads permission_status=0",
                "client/tcf_update place=start take_time permission_type=ads permission_status=0",
                "client/tcf_update place=start take_time permission_type=personalized_ads permission_status=0",
                "DidomiEvent didomi_state=true",
                "OstrelInitState",
                "AppsFlyerInitState",
            ],
            _told);
        // He has left the switches as they were: off.
        Assert.Equal((true, "false"), (_preferences.CommonData.GdprWasShown, _ads.Choices["consent"]));

        // Only the notes are emptied. The three presses are used up, so this start has to manage
        // on what the first one stored.
        sheet.Asked.Clear();
        Assert.True(Run(new Publisher(sheet, _stored, All), sheet));
        Assert.Empty(sheet.Asked);
    }

    [Fact]
    public void WhoClosesTheGameInsteadOfAnsweringIsAskedAgain()
    {
        // The first round leaves both questions open, the second answers them. Both rounds share
        // _stored, so seeing both questions again shows that leaving was not kept as an answer.
        foreach (var isLeft in (bool[])[true, false])
        {
            var sheet = new ScriptedSheet(isLeft ? [] : [Accepts, Accepts]) { IsLeft = isLeft };
            Assert.True(Run(new Publisher(sheet, _stored, DeviceQuestions.Age | DeviceQuestions.Purposes), sheet));
            Assert.Equal(["device.age.header", "device.purposes.header"], sheet.Asked.Select(question => question.Title));
        }
    }

    [Fact]
    public void WhoRefusesTheAgreementDoesNotPlay()
    {
        var sheet = new ScriptedSheet(Refuses);
        // The model does not complete here, so Run needs another sign that it is over. It sets
        // _runtime before it first calls the lambda, which is why the ! holds.
        Assert.False(Run(new Publisher(sheet, _stored, DeviceQuestions.Agreement), sheet, () => _runtime!.IsQuitting));
        Assert.True(_runtime!.IsQuitting);
    }

    [Fact]
    public void WhoIsTooYoungIsToldSoEachTime()
    {
        var sheet = new ScriptedSheet(Refuses);
        // One press is scripted and yet the denial has to come at least twice: having read it gets
        // nobody past the age gate.
        Assert.False(Run(new Publisher(sheet, _stored, DeviceQuestions.Age), sheet, () => Denials() > 1));
        Assert.True(Denials() > 1);

        int Denials() => sheet.Asked.Count(question => question.Text == "device.age.denied");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AServiceThatFailsOrIsSilentHoldsNobodyUp(bool isSilent)
    {
        // Trouble hits both Start calls and the age request but not the terms, so the one press
        // answers the agreement. The purposes are never asked, and the ads are told "false".
        var sheet = new ScriptedSheet(Accepts);
        using var log = EngineLog.Record();
        Assert.True(Run(new Publisher(sheet, _stored, All) { Trouble = Fail(isSilent) }, sheet));
        Assert.Equal("false", _ads.Choices["consent"]);
    }

    [Fact]
    public void AQuestionThatNeverAppearsHoldsNobodyUp()
    {
        var sheet = new ScriptedSheet();
        using var log = EngineLog.Record();
        // ShowNotice never ends, so IsSilent is true and Run lowers Patience to 0.3 seconds. After
        // that the start-up goes on as if consent had been denied.
        Assert.True(Run(new Publisher(sheet, _stored, DeviceQuestions.Purposes) { IsMute = true }, sheet));
        Assert.Equal("false", _ads.Choices["consent"]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task FirebaseIsBoundByTheAnswerOnlyWhereTheGameSaysSo(bool isUsingDma)
    {
        var told = new List<string>();
        var sheet = new ScriptedSheet();
        var sdk = new LocalConsent(sheet, _stored, DeviceQuestions.None, key => key, (_, name, _) => told.Add(name));
        var consent = new TharnDidomiWrapper(sdk, _ads, null) { IsUsingDma = isUsingDma };
        await consent.InitializeAndShow("", "", sheet, TimeSpan.FromMinutes(1));
        Assert.Equal(isUsingDma ? ["firebase"] : [], told);
    }

    /// <summary>He reads why, tries it once more, and gives up.</summary>
    [Theory]
    [InlineData("silent")]
    [InlineData("failed")]
    [InlineData("mute")]
    [InlineData("misspelt")]
    public void NobodyPlaysWithoutHavingSeenTheTerms(string trouble)
    {
        // The presses don't answer the terms but the message that they can't be shown: the first
        // tries again, the second gives up. That makes two questions in Asked.
        var sheet = new ScriptedSheet(Accepts, Refuses);
        using var log = EngineLog.Record();
        var publisher = new Publisher(sheet, _stored, DeviceQuestions.Agreement)
        {
            TermsTrouble = trouble is "silent" or "failed" ? Fail(trouble == "silent") : null, IsMute = trouble == "mute",
        };
        var account = trouble == "misspelt" ? PublisherAccount.Missing("lokal") : null;
        Assert.False(Run(publisher, sheet, () => _runtime!.IsQuitting, account));
        // GdprWasShown has to stay false, or terms that nobody saw would count as shown.
        Assert.Equal((true, 2, false), (_runtime!.IsQuitting, sheet.Asked.Count, _preferences.CommonData.GdprWasShown));
    }

    /// <summary>
    /// Silence is a task that never completes, failure one that has thrown already;
    /// Publisher.IsSilent tells them apart by that.
    /// </summary>
    private static Task Fail(bool isSilent) => isSilent ? new TaskCompletionSource().Task : Task.FromException(new IOException());

    /// <summary>Whether the start-up has come to its end.</summary>
    /// <param name="isOver">What comes about in place of an end; a start-up that goes on all the same has time for it.</param>
    private bool Run(Publisher sdk, ScriptedSheet sheet, Func<bool>? isOver = null, PublisherAccount? account = null)
    {
        // A second Run in a test keeps the runtime, while bridge, events and dispatcher are made
        // anew and disposed of when it returns.
        _runtime ??= new Runtime();
        using var bridge = new LocalBridge(_runtime.MainThread);
        using var events = new LocalEvents(null);
        LocalAnalytics.AddTo(bridge, events, () => "", null);
        using var services = new JniDispatcher(bridge);
        using var tallyo = new Tallyo(services, _stored, _runtime.MainThread);
        var analytics = new AnalyticsService((name, properties) =>
        {
            // take_time is noted without its value, which changes from run to run. The other
            // properties read key=value in lower case: True becomes "true", and an empty value
            // leaves "error=".
            _told.Add(string.Join(' ',
                [name, .. properties.Select(one => one.Key == "take_time" ? one.Key : $"{one.Key}={$"{one.Value}".ToLowerInvariant()}")]));
            tallyo.TrackEvent(name, properties);
        });
        var states = new InitModelStateFactory(null!, analytics, new DeviceStartup(
            sdk, new OstrelService(sdk, _ads, false), new TharnDidomiWrapper(sdk, _ads, analytics),
            new AgeGate(sdk, sheet, key => key, analytics),
            tallyo, _preferences.CommonData, _runtime.Quit)
        {
            Account = account ?? new PublisherAccount("", "", null, false), PublisherTime = default,
            Preset = new LaunchSettings.Preset(), Sheet = sheet,
            // Only who stays silent for good is given up soon.
            Patience = sdk.IsSilent ? TimeSpan.FromSeconds(0.3) : TimeSpan.FromMinutes(1),
        });
        // Age, agreement and purposes stand before Ostrel and AppsFlyer, so those two come up only
        // when the player's answers are known.
        var model = new InitModel(
        [
            states.CreateIdleInitState(), states.CreateTallyoInitState(), states.CreateAgeGateInitState(), states.CreateGdprInitState(),
            states.CreateDidomiInitState(), states.CreateOstrelInitState(), states.CreateTallyoAuthorizeState(),
            states.CreateAppsflyerInitState(), states.CreateCompleteInitState(),
        ]);
        // Counts the rounds in which isOver held. 250 rounds of 0.01 are 2.5 seconds of game time,
        // enough for a start-up that goes on by mistake to complete and make Run return true.
        var late = 0;
        Waiting.Until(() => late == 250 || model.State == InitState.Complete, () =>
        {
            if (isOver?.Invoke() == true) late++;
            model.Update(0.01f);
            _runtime.Step(0.01);
        }, describe: () => $"{model.State}");
        return model.State == InitState.Complete;
    }

    /// <summary>The local services, which may have trouble.</summary>
    private sealed class Publisher(ISheet sheet, StoredPreferences stored, DeviceQuestions questions) : IPublisherSdk, IConsentSdk
    {
        private readonly LocalConsent _inner = new(sheet, stored, questions, key => key, (_, _, _) => { });

        public event Action? ConsentReceived
        {
            add => _inner.ConsentReceived += value;
            remove => _inner.ConsentReceived -= value;
        }

        public Task? Trouble { get; init; }

        /// <summary>With the terms alone.</summary>
        public Task? TermsTrouble { get; init; }

        /// <summary>It says that there is something to ask, and never does.</summary>
        public bool IsMute { get; init; }

        /// <summary>
        /// True where a call may never return: a window that doesn't appear, or a trouble task
        /// still open. A failed task counts as completed, so Run keeps its patience of a minute for
        /// it. With both troubles set only Trouble is looked at.
        /// </summary>
        public bool IsSilent => IsMute || (Trouble ?? TermsTrouble) is { IsCompleted: false };

        public bool ShouldShowCcpaButton => _inner.ShouldShowCcpaButton;

        public bool IsNotSharing { get => _inner.IsNotSharing; set => _inner.IsNotSharing = value; }

        public bool IsConsentRequired => _inner.IsConsentRequired;

        public bool ShouldUserStatusBeCollected => _inner.ShouldUserStatusBeCollected;

        public bool CanShowPersonalizedAds => _inner.CanShowPersonalizedAds;

        public IReadOnlyDictionary<string, bool> Purposes => _inner.Purposes;

        /// <summary>
        /// Trouble is returned in place of the real start, so _inner is not started at all in that
        /// case.
        /// </summary>
        public Task Start(PublisherAccount account, bool isDebug, Action<string> serverDataLoaded) =>
            Trouble ?? _inner.Start(account, isDebug, serverDataLoaded);

        public Task Start(string apiKey, string noticeId) => Trouble ?? _inner.Start(apiKey, noticeId);

        /// <summary>
        /// Has a trouble of its own, so a test can fail the terms while the rest works, or the
        /// other way round.
        /// </summary>
        public Task<AgreementReason> ShouldShowAgreement(PublisherAccount account) =>
            After(TermsTrouble, () => _inner.ShouldShowAgreement(account));

        public Task<AgeRange?> RequestAgeRange(PublisherAccount account) => After(Trouble, () => _inner.RequestAgeRange(account));

        /// <summary>
        /// When mute, _inner isn't called, so the sheet notes no question for the window that never
        /// came.
        /// </summary>
        public Task<bool> ShowAgreement(AgreementWindow window) =>
            IsMute ? new TaskCompletionSource<bool>().Task : _inner.ShowAgreement(window);

        public Task ShowNotice() => IsMute ? new TaskCompletionSource().Task : _inner.ShowNotice();

        public void ShowPreferences() => _inner.ShowPreferences();

        public void Reset() => _inner.Reset();

        public void ShareWithFirebase() => _inner.ShareWithFirebase();

        public void SetUserId(string playerId)
        {
        }

        public void CheckIntegration()
        {
        }

        public void TrackPurchase(string product, string purchaseData, string signature)
        {
        }

        /// <summary>
        /// Trouble comes first: a failed task throws here and a silent one never gets as far as
        /// asking. ask is a function so that _inner is not called before that; without trouble it
        /// is called at once.
        /// </summary>
        private static async Task<T> After<T>(Task? trouble, Func<Task<T>> ask)
        {
            await (trouble ?? Task.CompletedTask);
            return await ask();
        }
    }
}
