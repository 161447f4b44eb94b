/*
 * Pins the exact calls that reach the device when the game's services are used. The fixture puts a
 * recording bridge between the dispatcher and the local device, so each call is kept as one line
 * of text. A table pairs an action with the lines it must cause, and one theory runs the action,
 * waits for the dispatcher's worker to catch up and compares only what was added since. A separate
 * fact follows the crash report keys, which appear step by step as the player's tracking choice
 * changes.
 */
using VX.Auth;
using VX.NativeServices;

namespace Device.Tests;

/// <summary>What the game's services ask of the device, word for word: a phone knows nothing else. A new call gets its line here.</summary>
public sealed class DeviceCallsTests : DeviceFixture
{
    /// <summary>
    /// One stack frame in the runtime's text form. The RecordCustomException example expects it
    /// taken apart into class "Game.Map", method "Load", file "/src/Map.cs" and line "12", so a
    /// change here must be repeated there.
    /// </summary>
    private const string Trace = "   at Game.Map.Load() in /src/Map.cs:line 12";

    private readonly LocalAccounts _accounts;

    public DeviceCallsTests() : base(0)
    {
        // The accounts are added to the inner Bridge, not to the recorder around it, so that the
        // sign-in examples find something to answer them while their calls still pass through the
        // record.
        _accounts = new LocalAccounts(Bridge, Sheet, null, key => key);
        _accounts.AddTo(Bridge);
        // Initialize makes device calls of its own. The theory leaves them out by counting the
        // record before it asks.
        Platform.Initialize();
    }

    /// <summary>
    /// Each row holds an action and the calls it must cause, in order; the action receives the
    /// dispatcher and platform of the running test, since the table itself is static. An empty list
    /// is a claim too: the device must not be asked, as for an empty meta key, an empty property
    /// name, empty share data or a cursor that is already visible. Nulls differ by call: a missing
    /// dialog button is written as an empty text, while a null user id is written as "null".
    /// </summary>
    public static TheoryData<Action<JniDispatcher, PlatformManagement>, string[]> Examples { get; } = new()
    {
        { (_, platform) => platform.ShowToast("Saved"), ["Utils.showToast(Saved)"] },
        { (_, platform) => platform.ShowNotificationSettings(), ["Utils.showNotificationSettings()"] },
        { (_, platform) => platform.SetStrictMode(StrictMode.Thread | StrictMode.Vm), ["Utils.setStrictMode(17)"] },
        { (_, platform) => platform.GetStrictMode(), ["Utils.getStrictMode(EnginePlayer)"] },
        { (_, platform) => platform.SetNativeFpsLimitation(30), ["Utils.setDisplayRefreshRate(EnginePlayer, 30)"] },
        { (_, platform) => platform.GetFreeDiskSpace(), ["Utils.getFreeDiskSpace()"] },
        { (device, platform) => _ = platform.NotificationShownMilliseconds, ["Utils.getNotificationShowTime()"] },
        { (_, platform) => platform.EnableAnrWatchDog(true, false), ["ANRController.enableWatchDog(False)"] },
        { (_, platform) => platform.EnableAnrWatchDog(false, true), ["ANRController.disableWatchDog(True)"] },
        { (_, platform) => platform.GetMetaValue("channel", ""), ["Utils.getMetaValue(channel)"] },
        { (_, platform) => platform.GetMetaValue("", "none"), [] },
        { (_, platform) => platform.GetLaunchUri(), ["Utils.getLaunchIntent()"] },

        { (_, platform) => platform.CurrentDevice.GetMemoryInfo(), ["Utils.getMemoryInfo()"] },
        { (_, platform) => platform.CurrentDevice.GatherPerformanceInfo(), ["PerformanceMonitor.gatherPerformanceInfo()"] },
        { (_, platform) => platform.CurrentDevice.GetCurrentRefreshRate(), ["Utils.getCurrentDisplayRefreshRate(EnginePlayer)"] },
        { (_, platform) => platform.CurrentDevice.GatherVulkanInfo(gatherIfNotExist: false), [] },
        { (_, platform) => platform.CurrentDevice.GatherVulkanInfo(gatherIfNotExist: true), ["VulkanCheck.getInfo()"] },
        { (_, platform) => platform.CurrentDevice.Cursor.Visible = true, [] },
        { (_, platform) => platform.CurrentDevice.Cursor.Visible = false, ["Utils.setPointerIcon(0)"] },
        { (_, platform) => platform.CurrentDevice.Cursor.Locked = true, ["Utils.setPointerCapture(True)"] },

        { (device, _) => new NotificationManagement(device).ClearAllNotifications(), ["NotificationManager.clearAllNotifications()"] },
        { (device, _) => new NotificationManagement(device).CancelFutureNotifications(),
            ["NotificationManager.cancelFutureNotifications()"] },
        { (device, platform) => _ = platform.Messaging.DeviceToken, ["MessagingService.getToken()"] },
        { (device, platform) => _ = platform.Messaging.SenderId, ["MessagingService.getSenderId()"] },
        { (_, platform) => platform.Messaging.SubscribeToTopic("news"), ["FirebaseMessaging.subscribeToTopic(news)"] },
        { (_, platform) => platform.Messaging.UnsubscribeFromTopic("news"), ["FirebaseMessaging.unsubscribeFromTopic(news)"] },

        { (_, platform) => platform.Analytics.LogEvent("npu"), ["Utils.jsonToBundle(null)", "FirebaseAnalytics.logEvent(npu, null)"] },
        { (_, platform) => platform.Analytics.SetUserProperty("league", "gold"), ["FirebaseAnalytics.setUserProperty(league, gold)"] },
        { (_, platform) => platform.Analytics.SetUserProperty("", "gold"), [] },
        { (_, platform) => platform.Analytics.SetUserId(null), ["FirebaseAnalytics.setUserId(null)"] },
        { (device, _) => new Crashlytics(device).SetProperty("LocalGameMode", 1), ["FirebaseCrashlytics.setCustomKey(LocalGameMode, 1)"] },
        { (device, _) => new Crashlytics(device).SetUserId("7"), ["FirebaseCrashlytics.setUserId(7)"] },
        {
            (device, _) => new Crashlytics(device).RecordCustomException("IOException", "Disk full", Trace),
            [
                """Exceptions.createException(IOException : Disk full, [{"class":"Game.Map","method":"Load","file":"/src/Map.cs","line":"12"}])""",
                "FirebaseCrashlytics.recordException(Exceptions)",
            ]
        },

        { (device, _) => new NativeDialog(device).Show("", "Too young", "OK", null),
            ["NativeDialog.ShowDialog(, Too young, OK, , , False, callback)"] },
        { (device, _) => new NativeDialog(device).Show("Age", "?", "Yes", "No", null, null, true),
            ["NativeDialog.ShowDialog(Age, ?, Yes, No, , True, callback)"] },
        { (device, _) => new NativeDialog(device).ShowAsync("Age", "?", "Yes", "No"),
            ["NativeDialog.ShowDialog(Age, ?, Yes, No, , False, callback)"] },
        { (device, _) => new ShareApi(device).ShareText("Join us"), ["ShareApi.shareText(Join us)"] },
        { (device, _) => new ShareApi(device).ShareResource("game://squad", "Join us"), ["ShareApi.shareResource(game://squad, Join us)"] },
        { (device, _) => new ShareApi(device).ShareData([1, 2], "image/png", "Look"), ["ShareApi.shareData([1, 2], image/png, Look)"] },
        { (device, _) => new ShareApi(device).ShareData([], "image/png", "Look"), [] },
        { (device, _) => new ShareApi(device).SendEmail("desk", null, "Help"), ["Utils.sendEMail(desk, , Help)"] },
        { (device, _) => new StoreManagement(device).RequestReview(null), ["Utils.requestReview(callback)"] },
        { (device, _) => new StoreManagement(device).RequestUpdate(null), ["Utils.requestUpdate(callback)"] },

        { (device, _) => new Auth(device).Initialize(),
            ["PlatformUtils.setup()", "GoogleServicesUtils.isSignedIn()", "InstallId.getInstallId(callback)"] },
        { (device, _) => new Auth(device).SignIn(Auth.ScopeDefault, null),
            ["GoogleServicesUtils.signIn([openid, profile], callback, False)"] },
        { (device, _) => new Auth(device).SilentSignIn(null), ["GoogleServicesUtils.signIn([], callback, True)"] },
        { (device, _) => new Auth(device).SignOut(null), ["GoogleServicesUtils.signOut(callback)"] },
    };

    /// <summary>
    /// The rows hold delegates, which the test runner can not serialize, so they are enumerated
    /// when the test runs and not while tests are being discovered.
    /// </summary>
    [Theory]
    [MemberData(nameof(Examples), DisableDiscoveryEnumeration = true)]
    public void TheDeviceIsAskedInItsOwnWords(Action<JniDispatcher, PlatformManagement> ask, string[] expected)
    {
        // Marks where this example begins. With 9 calls already recorded, Skip(9) leaves just
        // those that the action caused.
        var before = Calls.Calls.Count;
        ask(Services, Platform);
        // The worker keeps the order, so all that it was given before is done then.
        using var isDone = new ManualResetEventSlim();
        Services.Dispatch(isDone.Set);
        // Unlike the fixture's Until, this hands over no runtime step: the awaited event is set by
        // the dispatcher's worker, not by a frame.
        Waiting.Until(() => isDone.IsSet);
        // How the one object of a class is found is the same everywhere.
        Assert.Equal(expected,
            Calls.Calls.Skip(before).Where(call => !call.StartsWith("EnginePlayer.") && !call.Contains(".getInstance(")));
    }

    [Fact]
    public void ReportsKnowTheDeviceAndItsPublicNameOnceThePlayerHasChosen()
    {
        using var tallyo = new Tallyo(Services, Runtime.Preferences, Runtime.MainThread);
        // Attached before Setup, so the reporter is already waiting when the first key becomes
        // known.
        new Crashlytics(Services).AttachDeviceKeyWhenReady(tallyo);
        _ = tallyo.Setup("token", limitedTracking: true, new Dictionary<string, object?>());
        // With tracking limited, just one key may arrive. Waiting for exactly one before the limit
        // is lifted proves that the second depends on the player's choice and not on time alone.
        Until(() => Keys().Length == 1);
        tallyo.SetLimitedTracking(false);
        Until(() => Keys().Length == 2);
        // The order matters here: "deviceKey" came while tracking was limited, "DeviceId" only
        // after SetLimitedTracking(false).
        Assert.Equal(["FirebaseCrashlytics.setCustomKey(deviceKey, key)", "FirebaseCrashlytics.setCustomKey(DeviceId, key)"], Keys());

        // Reads the whole record anew at each call, so the waits above see keys that arrive
        // between two polls.
        string[] Keys() => [.. Calls.Calls.Where(call => call.Contains("setCustomKey"))];
    }
}
