/*
 * Checks the smaller device services: the action queue, message routing, vibration, statistics,
 * the support desk, dialogs, sharing and the reading of stack traces. Where a service talks to the
 * device, a test calls it, waits with Until for the effect and compares the recorded text in
 * Calls.Calls with the exact calls it expects. The queue, the router and the stack trace parser
 * are checked directly, without that record.
 */
using Engine;
using VX.NativeServices;

namespace Device.Tests;

public sealed class ServiceTests() : DeviceFixture(1)
{
    [Fact]
    public void AnActionThatFailsStopsNoneBehindIt()
    {
        using var log = EngineLog.Record();
        var order = new List<int>();
        // Pausing first lets the three actions queue up before one runs, so the result depends on
        // the queue and not on timing. DispatchFirst puts its action ahead: 1 is added, then comes
        // the exception, then the nested dispatch, which adds 2.
        using var worker = new ActionWorker("Test") { IsPaused = true };
        worker.Dispatch(() => throw new InvalidOperationException("First"));
        worker.Dispatch(() => worker.Dispatch(() => order.Add(2)));
        worker.DispatchFirst(() => order.Add(1));
        worker.IsPaused = false;
        Until(() => order.Count == 2);
        Assert.Equal([1, 2], order);
    }

    /// <summary>What a player did last is worth as much as the rest.</summary>
    [Fact]
    public void NothingIsLostAtTheEnd()
    {
        var done = 0;
        var worker = new ActionWorker("Test") { IsPaused = true };
        for (var action = 0; action < 3; action++)
        {
            worker.Dispatch(() =>
            {
                Thread.Sleep(5);
                done++;
            });
        }

        // The worker is still paused and holds three actions here. Dispose has to run them and
        // return only afterwards, or the plain counter would be below 3 when it is read in the
        // next line.
        worker.Dispose();
        Assert.Equal(3, done);
    }

    [Fact]
    public void AMessageHasOneHandler()
    {
        var router = new MessageRouter();
        var heard = new List<string>();
        // The registration owns the name until it is disposed. A second Register within the block
        // throws, while the one after the block succeeds.
        using (router.Register("BillingStatus", heard.Add))
        {
            Assert.Throws<InvalidOperationException>(() => router.Register("BillingStatus", heard.Add));
            router.RouteMessage("BillingStatus", "one");
        }

        // A message without a handler is dropped: it neither throws nor waits for the next
        // handler, which hears only "two".
        router.RouteMessage("BillingStatus", "nobody hears it");
        using var next = router.Register("BillingStatus", heard.Add);
        router.RouteMessage("BillingStatus", "two");
        Assert.Equal(["one", "two"], heard);
    }

    /// <summary>
    /// Pairs a request with the calls it must cause, without the "Vibrations." that the test puts
    /// in front. None causes no call, whereas a duration of 0 still causes cancel(). A pattern is
    /// preceded by cancel() too, and the row that turns Enabled off expects a single cancel() for
    /// its three statements.
    /// </summary>
    public static TheoryData<Action<Vibrator>, string[]> Shakes { get; } = new()
    {
        { vibrator => vibrator.Vibrate(HapticType.None), [] },
        { vibrator => vibrator.Vibrate(HapticType.Success), ["cancel()", "vibrate([0, 20, 20, 80], [0, 40, 0, 255], -1)"] },
        { vibrator => vibrator.Vibrate(0), ["cancel()"] },
        { vibrator => vibrator.Vibrate(100), ["cancel()", "vibrate(100, -1)"] },
        { vibrator => vibrator.Vibrate(100, Vibrator.DefaultAmplitude), ["cancel()"] },
        { vibrator => vibrator.Vibrate(100, 1, 0), ["cancel()", "vibrate(100, 127)"] },
        { vibrator => vibrator.Vibrate([20], null, 30, Vibrator.NoRepeat), ["cancel()", "vibrate([20], [], -1)", "cancel()"] },
        { vibrator => { vibrator.Enabled = false; vibrator.Vibrate(HapticType.Success); vibrator.Vibrate(100); }, ["cancel()"] },
    };

    [Theory]
    [MemberData(nameof(Shakes), DisableDiscoveryEnumeration = true)]
    public void AShakeReachesTheDeviceAsItsPattern(Action<Vibrator> shake, string[] expected)
    {
        shake(new Vibrator(Services));
        // The calls may be made after Vibrate has returned, so the comparison waits until as many
        // as expected are noted.
        Until(() => Calls.Calls.Count >= expected.Length);
        Assert.Equal(expected.Select(call => "Vibrations." + call), Calls.Calls);
    }

    [Fact]
    public void StatisticsWaitForTheServiceAndForThePlayersChoice()
    {
        using var tallyo = new Tallyo(Services, Runtime.Preferences, Runtime.MainThread);
        // Tracked before Setup, this event has to be kept and sent later: it is expected right
        // behind Tallyo.setup.
        tallyo.TrackEvent("early");
        var isSetUp = tallyo.Setup("token", limitedTracking: true, new Dictionary<string, object?>());
        Until(() => isSetUp.IsCompleted);
        // Limited tracking holds the identity back. It is expected last, after
        // setLimitedTracking(False), although it was given before the pause.
        tallyo.Identify("7");
        tallyo.OnPause(true);
        // The pause has to reach the device before the payment is tracked. The payment is then
        // held until the game is back and is expected between Tallyo.onResume and the
        // tallyo/resume event.
        Until(() => Calls.Calls.Contains("Tallyo.onPause()"));
        tallyo.TrackPayment(new Dictionary<string, object?> { ["price"] = 1.5m }, new Dictionary<string, object?> { ["offer_id"] = null });
        tallyo.OnPause(false);
        tallyo.SetLimitedTracking(false);
        Until(() => Calls.Calls.Contains("TallyoHelper.identify(7)"));
        // The prefix takes in both Tallyo and TallyoHelper; attachProperties calls are left out of
        // the comparison. Booleans that are arguments appear as True or False, those within JSON
        // as true or false.
        Assert.Equal(
            [
                "Tallyo.setup(token, null, null, EnginePlayer, True, null, callback)",
                "TallyoHelper.trackEvent(early)",
                """TallyoHelper.trackEvent(client/tallyo_start, {"first_event":true})""",
                "TallyoHelper.trackEvent(tallyo/pause)",
                "Tallyo.onPause()",
                "Tallyo.onResume(EnginePlayer)",
                """TallyoHelper.trackPayment({"price":1.5}, {"offer_id":null})""",
                "TallyoHelper.trackEvent(tallyo/resume)",
                "TallyoHelper.setLimitedTracking(False, callback)",
                "TallyoHelper.identify(7)",
            ],
            Calls.Calls.Where(call => call.StartsWith("Tallyo") && !call.Contains("attachProperties")));
    }

    [Fact]
    public void TheSupportDeskWantsToKnowWhoAsks()
    {
        var desk = new Zendesk(Services);
        // The desk insists on an order: Initialize with a client id that is not empty, then
        // SetUserIdentity, then the screens. A step taken too early throws with a message that
        // names the missing one.
        Assert.Equal("clientId", Assert.Throws<ArgumentException>(() => desk.Initialize("url", "app", "")).ParamName);
        Assert.Equal("Plugin doesn't initialized. Call Initialize first",
            Assert.Throws<InvalidOperationException>(() => desk.SetUserLocale("en")).Message);
        desk.Initialize("url", "app", "client");
        Assert.Equal("Need to set user identity first", Assert.Throws<InvalidOperationException>(() => desk.ShowTicketList(new())).Message);
        desk.SetUserIdentity("7");
        // The configuration is written whole, so fields that were not set appear as null, or as 0
        // for the form id. The task completes through the callback.
        var request = desk.RequestProvider.CreateRequestAsync(new RequestConfiguration { Tags = ["deleteaccount"] });
        Until(() => request.IsCompletedSuccessfully);
        Assert.Equal(
            [
                "ZendeskPlugin.initialize(url, app, client)", "ZendeskPlugin.setUserIdentity(7, False)",
                "ZendeskRequestProvider.createRequest({\"TicketFormId\":0,\"Tags\":[\"deleteaccount\"],\"RequestSubject\":null,\"RequestId\":null,"
                + "\"RequestDescription\":null,\"CustomFields\":null}, callback)",
            ],
            Calls.Calls);
    }

    [Fact]
    public async Task AButtonOfADialogGivesWhatItStandsFor()
    {
        // The labels keep their order up to the sheet, and the middle one, "Later", stands for
        // Neutral.
        var answer = new NativeDialog(Services).ShowAsync("Title", "Text", "Yes", "Later", "No");
        Until(() => answer.IsCompleted);
        Assert.Equal(NativeDialogResult.Neutral, await answer);
        Assert.Equal(["Yes", "Later", "No"], Sheet.Asked.Single().Buttons);
        Assert.Equal("NativeDialog.ShowDialog(Title, Text, Yes, Later, No, False, callback)", Calls.Calls.Single());
    }

    [Fact]
    public void NothingIsSharedWithoutAText()
    {
        var share = new ShareApi(Services);
        // The first call returns false, so the second is evaluated too: a recipient and a subject
        // do not make up for an empty text.
        Assert.False(share.ShareText("") || share.SendEmail("you", "subject", ""));
        Assert.True(share.ShareText("Join us"));
        Until(() => Runtime.Outside.Clipboard == "Join us");
    }

    [Theory]
    [InlineData("   at Game.Map.Load(String name) in /src/Map.cs:line 12", "Game.Map Load /src/Map.cs 12")]
    [InlineData("Game.Map.Load (System.String name) [0x00001] in <filename unknown>:0", "Game.Map Load Game.Map 0")]
    [InlineData("   at Game.Map.Load(String name)", "Game.Map Load Game.Map 0")]
    [InlineData("no trace", "")]
    [InlineData(
        "   at System.IO.File.Open(String path)\n--- End of stack trace ---\n   at Game.Map.Load(String name) in /src/Map.cs:line 12",
        "System.IO.File Open System.IO.File 0 Game.Map Load /src/Map.cs 12")]
    public void AStackTraceIsReadInBothForms(string text, string frame) => Assert.Equal(
        frame, string.Join(' ', Crashlytics.ParseStackTrace(text).Select(one => $"{one.Class} {one.Method} {one.File} {one.Line}")));
}
