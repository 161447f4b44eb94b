using System.Numerics;
using Engine;
using VX.NativeServices;
using VX.Video;

namespace Device.Tests;

public sealed class PlatformTests() : DeviceFixture
{
    [Fact]
    public void TheDeviceIsKnownFromTheStartAndWhateverChanges()
    {
        Runtime.Screen.Resize(480, 960);
        Platform.Initialize();
        Assert.Equal(
            ["FirebaseApp.initializeApp(EnginePlayer)", "Utils.getSessionInfo()", "FirebaseAnalytics.getInstance(EnginePlayer)",
                "FirebaseAnalytics.setSessionTimeoutDuration(600000)"],
            Calls.Calls.Where(call => !call.StartsWith("EnginePlayer")));
        Assert.Equal((480, 960, PlatformManagement.Version), (
            Platform.CurrentDevice.DisplayMetrics.Width, Platform.CurrentDevice.DisplayMetrics.Height,
            Platform.CurrentSession.LibraryVersion));

        var changes = new List<int>();
        Platform.OnDeviceConfigurationChanged += device => changes.Add(device.DisplayMetrics.Width);
        Runtime.Screen.Resize(1600, 900);
        Until(() => changes.Count == 1);
        Assert.Equal(1600, changes[0]);

        using var log = EngineLog.Record();
        var errors = new List<string>();
        Platform.OnPlatformError += errors.Add;
        foreach (var unreadable in (string[])["", "null", "no record"])
            Services.Messages.RouteMessage("OnConfigurationChanged", unreadable);
        Assert.Equal(Enumerable.Repeat("Failed to deserialize configuration data", 3), errors);
        Services.Messages.RouteMessage("OnNetworkChanged", "lte");
        Assert.Equal("lte", Platform.CurrentDevice.NetworkType);
    }

    [Fact]
    public void ADeviceThatTellsNothingOfItselfIsNoHindrance() => StartOn(null, (platform, errors) =>
    {
        Assert.Equal(["Plugin and native versions doesn't equals: 4.6.14 and 0.0.0"], errors);
        var device = platform.CurrentDevice;
        Assert.Equal(("", "Unknown", "unknown"), (device.DeviceName, device.OsVersion, device.NetworkType));
    });

    [Fact]
    public void NotesOfTheStartStayUntilSomebodyTakesThem() => StartOn("""{"initAnalyticsPrefsKey":"Notes"}""", (platform, _) =>
    {
        Runtime.Preferences.SetString("Notes", """[{"gpuName":"card","attemptsCount":2}]""");
        var heard = new List<string?>();
        foreach (var isTaken in (bool[])[false, true, true])
        {
            platform.CurrentDevice.GetInitializationAnalytics(notes =>
            {
                heard.Add(notes.SingleOrDefault()?.GpuName);
                return isTaken;
            });
        }

        Assert.Equal(["card", "card", null], heard);
    });

    [Theory]
    [InlineData("134113393123456789", 134113393123456789)]
    [InlineData("1.5", 1)]
    [InlineData("\"many\"", -1)]
    [InlineData("null", -1)]
    public void ATimeKeepsItsLastDigits(string written, long expected) =>
        Assert.Equal(expected, JavaRecord.Read($$"""{"time":{{written}}}""")!.Number("time", -1));

    [Fact]
    public void APanelStaysClearOfWhatCoversTheScreen()
    {
        Platform.Initialize();
        SceneDevice.Current = new SceneDevice(Platform, new Vibrator(Services), new VideoPlugin(Services));
        var rect = new SceneObject("Panel").AddComponent<RectTransform>();
        var area = rect.SceneObject.AddComponent<DeviceSafeArea>();
        Turn("""{"left":0.05,"top":0,"width":0.9,"height":1}""");
        Assert.Equal((new Vector2(0.05f, 0), new Vector2(0.95f, 1)), (rect.AnchorMin, rect.AnchorMax));
        area.Enabled = false;
        Turn("""{"left":0,"top":0,"width":1,"height":1}""");
        Assert.Equal(0.05f, rect.AnchorMin.X);
        area.Enabled = true;
        Assert.Equal((Vector2.Zero, Vector2.One), (rect.AnchorMin, rect.AnchorMax));
        SceneDevice.Current = null;

        void Turn(string inset) =>
            Services.Messages.RouteMessage("OnConfigurationChanged", """{"displayMetrics":{"safeInset":""" + inset + "}}");
    }

    [Fact]
    public void AScreenKeepsWhatTheDeviceDoesNotTell()
    {
        Runtime.Screen.Resize(480, 960);
        var metrics = new DisplayMetrics(Runtime.Screen);
        metrics.ParseDisplayData(JavaRecord.Read("""{"width":100,"displayWidth":500,"displayHeight":1000,"safeInset":{"left":0.05,"top":0,"width":0.9,"height":1}}"""));
        Assert.Equal((480, 500, 1000, new Vector4(0.05f, 0, 0.9f, 1)),
            (metrics.Width, metrics.DisplayWidth, metrics.DisplayHeight, metrics.SafeInset));
    }

    [Theory]
    [InlineData(600, 200, 1000, -1, 50)]
    [InlineData(500, 200, 900, -1, 58)]
    [InlineData(500, 500, 500, -1, 100)]
    [InlineData(0, 200, 900, 2, 66)]
    [InlineData(0, 0, 0, 4, 100)]
    [InlineData(0, 0, 0, -1, 0)]
    public void ThrottlingIsReadFromTheProcessorElseFromTheHeat(int current, int min, int max, int heat, int expected) => Assert.Equal(
        expected, new PerformanceInfo { CpuFreqCurrent = current, CpuFreqMin = min, CpuFreqMax = max, ThermalState = heat }.Throttling);

    [Fact]
    public void ACardsNameCanNotEndItsRecord()
    {
        var card = VulkanProbe.Read($$"""{'vendorId':1,'deviceName':'{{VulkanProbe.Escape("Ann's \"best\" \\ card")}}'}""");
        Assert.Equal("Ann's \"best\" \\ card", card.Text("deviceName"));
        // With a card or without one, it is a record.
        Assert.True(VulkanProbe.Read(VulkanProbe.GetVulkanInfo()) is var found
            && (found.Has("vendorId") || found.Text("error").Length > 0));
    }

    public static TheoryData<object?[], LaunchSource, string?> Launches { get; } = new()
    {
        { ["odd"], LaunchSource.Default, null },
        { ["google.message_id", "7"], LaunchSource.FromPush, null },
        { ["", "x", "notificationData", """{"category":"gift","n":[1,2]}""", "odd"], LaunchSource.FromPush, "gift" },
        { ["localNotificationData", """{"category":3}""", "notificationData", "{no json}"], LaunchSource.FromPush, null },
        { ["notificationData", """{"category":"gift","category":"chest"}"""], LaunchSource.FromPush, null },
        { ["localNotificationData", """{"category":3}"""], LaunchSource.FromLocalPush, "3" },
        { ["launchUri", "game://squad", "action", "app.shortcuts.PLAY"], LaunchSource.FromShortcut, null },
        { ["launchUri", "game://squad", "action", "app.SHORTCUTS.PLAY"], LaunchSource.FromUri, null },
        { ["action", "app.shortcuts."], LaunchSource.Default, null },
    };

    [Theory]
    [MemberData(nameof(Launches), DisableDiscoveryEnumeration = true)]
    public void TheGameKnowsHowItWasStarted(object?[] intent, LaunchSource source, string? category)
    {
        Assert.Equal(LaunchSource.Default, Platform.GetLaunchSource());
        Machine.LaunchIntent = intent;
        Assert.Equal((source, category), (Platform.GetLaunchSource(), Platform.GetLaunchPushParam("category")));
        if (source == LaunchSource.FromShortcut)
        {
            var options = Platform.GetLaunchOptions()!;
            Assert.False(options.ContainsKey("action"));
            Assert.Equal("play", ((IReadOnlyDictionary<string, object?>)options["shortcutData"]!)["id"]);
        }
    }

    [Fact]
    public void ANotificationSaysWhatWasSetWhenItWasShown()
    {
        var notifications = new NotificationManagement(Services);
        Assert.Throws<ArgumentException>(() => notifications.ShowLocalNotification(""));
        var when = DateTime.UnixEpoch.AddSeconds(1);
        var notification = new LocalNotification("Ready", when).SetTitle("Chest").SetActions()
            .SetExpiredTime(DateTime.UnixEpoch.AddDays(-1));
        notification.Show(notifications);
        notification.SetTitle("Later").SetActions(new NotificationAction()).SetExpiredTime(when)
            .SetWhenCondition(true, LocalNotification.ShowPeriodDaylight).Show(notifications);
        Until(() => Calls.Calls.Count == 2);
        Assert.Equal(
            [
                """NotificationManager.showNotification(Ready, {"title":"Chest","whenCondition":{},"when":1000})""",
                """NotificationManager.showNotification(Ready, {"title":"Later","whenCondition":{"expires":1000,"local":true,"period":"10-23"},"actions":[{"action":"android.intent.action.VIEW"}],"when":1000})""",
            ],
            Calls.Calls);
    }

    [Fact]
    public async Task TheSecondStatisticsHearOfVideosOfTheMediation()
    {
        var analytics = Platform.Analytics;
        analytics.LogEvent("");
        analytics.SetConsent(new Dictionary<ConsentType, ConsentStatus>());
        analytics.LogAdImpression("velads/show_end", new Dictionary<string, object?> { ["ad_provider"] = "ironSource" });
        analytics.LogAdImpression("velads/show_end",
            new Dictionary<string, object?> { ["ad_provider"] = "ironsource", ["ad_network"] = "net" });
        analytics.SetConsent(new Dictionary<ConsentType, ConsentStatus> { [ConsentType.AnalyticsStorage] = ConsentStatus.Denied });
        var id = analytics.GetAppInstanceId();
        Until(() => id.IsCompleted);
        Assert.Equal("key", await id);
        var calls = Calls.Calls.Where(call => !call.StartsWith("EnginePlayer") && !call.Contains("getInstance")).ToHashSet();
        Assert.Superset(
            new HashSet<string>
            {
                """FirebaseAnalytics.logEvent(ad_impression, {"ad_platform":"ironSource","ad_source":"net","ad_unit_name":"null","ad_format":"unknown","currency":"USD","value":0})""",
                "HashMap.put(ANALYTICS_STORAGE, DENIED)", "FirebaseAnalytics.setConsent(HashMap)",
            },
            calls);
        Assert.Single(calls, call => call.Contains("logEvent"));
        Assert.Equal("add_to_cart", FirebaseNames.Event.AddToCart.Write());
    }

    [Fact]
    public void APackedFileIsReadWhereItLies()
    {
        using var file = new AndroidAssetStream(new Packed(), "three");
        file.Position = 2;
        Assert.Equal((3, -1), (file.ReadByte(), file.ReadByte()));
        Assert.Throws<ArgumentOutOfRangeException>(() => file.Position = 3);
        Assert.Throws<ArgumentException>(() => file.Seek(0, (SeekOrigin)3));
        Assert.Throws<NotSupportedException>(() => file.SetLength(1));
        file.Close();
        Assert.Throws<ObjectDisposedException>(() => file.ReadByte());
        Assert.Equal("Failed to open Android asset none",
            Assert.Throws<FileNotFoundException>(() => new AndroidAssetStream(new Packed(), "none")).Message);
    }

    /// <param name="session">What the device tells of itself.</param>
    private void StartOn(string? session, Action<PlatformManagement, IReadOnlyList<string>> check)
    {
        using var log = EngineLog.Record();
        using var bridge = new LocalBridge(Runtime.MainThread);
        using var events = new LocalEvents(null);
        LocalAnalytics.AddTo(bridge, events, () => "", null);
        bridge.Add("com.velmora.nativeservices.Utils", new JavaClass { { "getSessionInfo", _ => session } });
        using var services = new JniDispatcher(bridge);
        var platform = new PlatformManagement(services, Runtime);
        var errors = new List<string>();
        platform.OnPlatformError += errors.Add;
        platform.Initialize();
        check(platform, errors);
    }

    private sealed class Packed : IPackedFiles
    {
        public Stream? Open(string path) => path == "three" ? new MemoryStream([1, 2, 3]) : null;
    }
}
