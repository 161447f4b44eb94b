/*
 * Checks how statistics are written and sent: values as JSON, heartbeats, store addresses and
 * quick changes between pause and resume. The tests with a Tallyo set it up, wait for the task and
 * then filter Calls.Calls for the calls they care about. Beats does this for the heartbeats.
 */
using Engine;
using VX.NativeServices;

namespace Device.Tests;

public sealed class StatisticsTests : DeviceFixture
{
    /// <summary>
    /// For a string the expected text lacks its outer quotes, which the test adds. JSON has no
    /// infinity, so it becomes null; an enum is written by its name and a character as a string.
    /// </summary>
    public static TheoryData<object?, string> Values { get; } = new()
    {
        { "a \"b\"\n\\é", """a \"b\"\n\\\u00e9""" },
        { 1.5m, "1.5" },
        { 0.1f, "0.1" },
        { double.PositiveInfinity, "null" },
        { null, "null" },
        { true, "true" },
        { RequestStatus.Hold, "\"Hold\"" },
        { new object?[] { 1, 'x', new Dictionary<string, int> { ["y"] = 2 } }, """[1,"x",{"y":2}]""" },
    };

    [Theory]
    [MemberData(nameof(Values), DisableDiscoveryEnumeration = true)]
    public void APropertyIsWrittenAsTheServiceReadsIt(object? value, string expected) => Assert.Equal(
        value is string ? $$"""{"p":"{{expected}}"}""" : $$"""{"p":{{expected}}}""",
        TallyoJson.Write(new Dictionary<string, object?> { ["p"] = value }));

    [Fact]
    public void BeatsAreCountedOverAllStartsOfTheGame()
    {
        using var tallyo = new Tallyo(Services, Runtime.Preferences, Runtime.MainThread);
        var isSetUp = tallyo.Setup("token", limitedTracking: false, new Dictionary<string, object?>());
        Until(() => isSetUp.IsCompleted);
        // A beat is due every 10 seconds, at most 3 in all, and a start lasts 15. The first gives
        // one beat and leaves 5 seconds over; the second beats after 5 and 15 seconds and reaches
        // the limit. So the component destroys its object from the second start on, and the third
        // adds no beat.
        for (var start = 0; start < 3; start++)
        {
            var heart = new SceneObject("Heart");
            heart.AddComponent<Heartbeat>()
                .Init(tallyo,
                    new Heartbeat.Settings(10, 3, TimeSpan.FromDays(1), new Dictionary<string, object?> { ["in_battle"] = false }));
            // Half a period is carried over from one start to the next.
            for (var second = 0; second < 15; second++) Runtime.Step(1);
            Assert.Equal(start > 0, heart.IsDestroyed);
            if (!heart.IsDestroyed) heart.DestroyNow();
        }

        Until(() => Beats.Length == 3);
        Assert.Equal(Enumerable.Range(0, 3)
            .Select(beat => $$"""TallyoHelper.trackEvent(heartbeat, {"counter":{{beat}},"in_battle":false})"""), Beats);
    }

    [Fact]
    public void OnlyAddressesThatAreNotEmptyAreHandedOn()
    {
        using var tallyo = new Tallyo(Services, Runtime.Preferences, Runtime.MainThread);
        // Of the three addresses the empty one and the null are skipped, so a single add to the
        // Java list remains.
        var isSetUp = tallyo.Setup("token", limitedTracking: true, new Dictionary<string, object?>(), ["", "https://example.org/", null]);
        Until(() => isSetUp.IsCompleted);
        Assert.Equal(["ArrayList.add(https://example.org/)"],
            Calls.Calls.Where(call => call.StartsWith("ArrayList", StringComparison.Ordinal)));
    }

    /// <summary>Both can come within one frame, also before the service is there.</summary>
    [Fact]
    public void WhoIsBackAtOnceIsStillCounted()
    {
        using var tallyo = new Tallyo(Services, Runtime.Preferences, Runtime.MainThread);
        GoAndComeBack();
        var isSetUp = tallyo.Setup("token", limitedTracking: false, new Dictionary<string, object?>());
        Until(() => isSetUp.IsCompleted);
        GoAndComeBack();
        tallyo.TrackEvent("later");
        // This event is tracked last; once it is noted, the pause and resume before it have been
        // dealt with.
        Until(() => Calls.Calls.Contains("TallyoHelper.trackEvent(later)"));
        // The dot keeps TallyoHelper out. The last call must be onResume, or the service would
        // take the game for paused.
        Assert.StartsWith("Tallyo.onResume", Calls.Calls.Last(call => call.StartsWith("Tallyo.", StringComparison.Ordinal)));

        void GoAndComeBack()
        {
            tallyo.OnPause(true);
            tallyo.OnPause(false);
        }
    }

    private string[] Beats => [.. Calls.Calls.Where(call => call.Contains("heartbeat"))];
}
