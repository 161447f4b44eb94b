/*
 * Runs the game's logging front ends against a recorder and compares the levels and texts that
 * come out. Log holds static state, namely counters, crash reporter and line limit, so a test that
 * sets any of it puts it back in a finally block. The framework's logger, the network wrapper and
 * the native console are checked for how they translate levels. The last tests cover two helpers:
 * the stack trace formatter and the provider that polls for damage logs.
 */
using Engine;
using Tharn.Common.Logger;
using VX.Logs.Infrastructure;
using VX.NativeConsole;
using LogLevel = Nexarch.Common.Logging.LogLevel;

namespace Tharn.Tests.Common;

/// <summary>Alone, since what counts and limits lines is the whole process's.</summary>
[Collection(nameof(LogTests))]
[CollectionDefinition(nameof(LogTests), DisableParallelization = true)]
public sealed class LogTests : IDisposable
{
    /// <summary>
    /// Records from construction until Dispose, which xUnit calls after each test, so a test sees
    /// lines from its own run.
    /// </summary>
    private readonly LogRecorder _lines = EngineLog.Record();

    private string Levels => string.Join(' ', _lines.Lines.Select(line => line.Level));

    public void Dispose() => _lines.Dispose();

    [Fact]
    public void AServerCountsWarningsAndErrorsAndAnExceptionIsReported()
    {
        var (warnings, errors, reports) = (new Counter(), new Counter(), new BrokenReporter());
        var time = new EngineTimeService();
        // The clock is read once and then stands still, which is why every counted error must
        // carry exactly this time.
        time.UpdateCurrentTime();
        Log.InitializeCounters(time, warnings, errors);
        Log.CrashReporter = reports;
        try
        {
            Log.Info("a");
            Log.Warning("b");
            Log.Fail("c", false);
            Log.Fail("d", true);
            Log.Error(new InvalidOperationException("e"));
            // The reporter throws on this one. That must not escape from Log, or the test would
            // end here. The six calls leave seven lines, the surplus one an Error.
            Log.Exception(new InvalidOperationException("f"));
        }
        finally
        {
            Log.InitializeCounters(time, null, null);
            Log.CrashReporter = null;
        }

        Assert.Equal("Info Warning Warning Error Error Error Error", Levels);
        // The counts are lower bounds, so lines logged from elsewhere in the process can't break
        // the test.
        Assert.True(warnings.Times.Count >= 2 && errors.Times.Count >= 3 && errors.Times.All(at => at == time.UnscaledTime));
        Assert.Equal("InvalidOperationException f", reports.Seen);
    }

    /// <summary>
    /// Debug comes out as Info, since the expected levels know no Debug. An error with an exception
    /// takes two lines, so five calls give six lines at the lowest level.
    /// </summary>
    [Theory]
    [InlineData(LogLevel.Debug, "Info Info Warning Error Error Error")]
    [InlineData(LogLevel.Info, "Info Warning Error Error Error")]
    [InlineData(LogLevel.Error, "Error Error Error")]
    public void TheFrameworkLogsFromALevelOn(LogLevel least, string expected)
    {
        var log = new MetaLogFactory(least).Create("name");
        log.Debug("a");
        log.Info("b");
        log.Warn("c");
        log.Error("d");
        log.Error("e", new InvalidOperationException());

        Assert.Equal((expected, least == LogLevel.Debug, least <= LogLevel.Info), (Levels, log.IsDebugEnabled, log.IsInfoEnabled));
    }

    /// <summary>As when the disk is full, and every request of every player fails.</summary>
    [Fact]
    public void TheSameTroubleIsSaidOnceAMinute()
    {
        var time = new SteppedTime();
        var log = new MetaLogFactory(LogLevel.Info).Create("name");
        Log.LimitLines(time);
        try
        {
            for (var request = 0; request < 100; request++)
            {
                // The text differs each time and so do the numbers in the exception's message, yet
                // all 100 count as the same trouble. What is compared is therefore the exception
                // without its changing numbers, not the text beside it.
                log.Error($"{request}", new InvalidOperationException($"full [S127.0.0.{request}:11111 #{request}]"));
                Log.Fail($"No answer to request {request}", isError: false);
                Log.Info("Nobody there", new IOException($"request {request}"));
            }

            log.Error("other", new InvalidOperationException("lost"));
            // Just over a minute later the trouble may be said again. Of the 100 errors one was
            // written, so the next line reports 99 more.
            time.Seconds = 61;
            log.Error("again", new InvalidOperationException("full [S127.0.0.7:11111 #7]"));
            Log.Fail("No answer to request 7", isError: false);
        }
        finally
        {
            Log.LimitLines(null);
        }

        // Each framework error writes its text and then its exception, so the even positions hold
        // the texts.
        Assert.Equal("0|other|again (and 99 more since this was last said)",
            string.Join('|', _lines.Errors.Where((_, index) => index % 2 == 0)));
        Assert.Equal(["No answer to request 0", "No answer to request 7 (and 99 more since this was last said)"],
            _lines.Lines.Where(line => $"{line.Level}" == "Warning").Select(line => line.Text));
        Assert.Equal(["Nobody there System.IO.IOException: request 0"],
            _lines.Lines.Where(line => $"{line.Level}" == "Info").Select(line => line.Text));
    }

    /// <summary>Whatever they call themselves. What others have to say is still heard.</summary>
    [Fact]
    public void StrangersCantFillTheLog()
    {
        var time = new SteppedTime();
        var framework = new MetaLogFactory(LogLevel.Info).Create("name");
        Log.LimitLines(time);
        try
        {
            // The names consist of two characters without digits, such as "bb" for 27, so they
            // can't be taken for one text with changing numbers. The limit has to hold although
            // every text is new.
            for (var i = 0; i < 2000; i++) SayAll($"{(char)('a' + (i % 26))}{(char)('a' + (i / 26))}", new InvalidOperationException("x"));
            var count = _lines.Count;
            Log.Error("A fault");
            time.Seconds = 61;
            SayAll("z", new InvalidOperationException("z"));

            // 2000 rounds of seven calls may leave at most 2000 lines, but at least 100, as the
            // limit must not silence everything.
            Assert.InRange(count, 100, 2000);
            // The fault has to be the very next line after the flood: an exhausted limit for the
            // flooding calls leaves other callers their say.
            Assert.Equal("A fault", _lines.Lines[count].Text);
            Assert.Equal("z (and 1400 more since this was last said)", _lines.Lines[count + 1].Text);
        }
        finally
        {
            Log.LimitLines(null);
        }

        void SayAll(string text, Exception exception)
        {
            Log.Debug(text);
            Log.Info(text);
            Log.Warning(text);
            Log.Error(text);
            Log.Exception(exception);
            framework.Error(text);
            // Here the text is constant and the exception varies, the reverse of the calls above.
            framework.Error("Failed", new InvalidOperationException(text));
        }
    }

    [Fact]
    public void TroubleOnTheNetworkIsNoWarning()
    {
        var log = new VelocketsLoggerWrapper();
        log.Info("a");
        log.Warning("b");
        log.Error("c");
        log.Exception(new InvalidOperationException("d"));
        Log.DebugNetwork("kept back");

        // Warnings, errors and exceptions from the network are lowered to Debug. Five calls give
        // four levels, because the DebugNetwork line is not written at all.
        Assert.Equal("Info Debug Debug Debug", Levels);
        Assert.Contains("InvalidOperationException: d", _lines.Lines[3].Text);
    }

    [Fact]
    public void WithoutAConsoleItsModeIsNoneAndSettingItIsAnError()
    {
        // Without a console the setter stores nothing and logs an error instead, so the getter
        // still returns None.
        NativeConsoleCheats.DisplayMode = NativeConsoleSettings.DisplayMode.All;

        Assert.Equal(NativeConsoleSettings.DisplayMode.None, NativeConsoleCheats.DisplayMode);
        Assert.Equal(["Native console wan not initialized"], _lines.Errors);
        Assert.Equal(NativeConsole.LogLevel.Error, NativeConsoleWrapper.ConvertLogLevel(null));
        Assert.Equal(
            NativeConsole.LogLevel.Info,
            NativeConsoleWrapper.ConvertLogLevel(new LogInfo { LogLevel = VX.Logs.Infrastructure.LogLevel.Debug }));
    }

    [Fact]
    public void AStackTraceBecomesOneThatCanBeOpened()
    {
        // This root is cut from the front of each path, which leaves paths relative to the
        // project. The "at" prefix, the offset in brackets and stray blanks go too.
        var target = new TharnEngineConsoleTarget("/home/me/game/");
        var trace = "  at Some.Method (int x) [0x0002a] in /home/me/game/src/Some.cs:12 \n  at Other () [0x1] in /home/me/game/Other.cs:3";

        Assert.Equal("Some.Method(int x) (at src/Some.cs:12)\nOther() (at Other.cs:3)", target.ToEngineFormat(trace));
    }

    [Fact]
    public void TheDamageLogKeepsTheLatestTicks()
    {
        var (time, answer, changes) = (0.0, "", 0);
        // The provider reads the clock and the answer through these lambdas, so changing the
        // captured locals is enough to steer it.
        var provider = new GameServerDamageLogProvider(() => time, response => response(answer)) { PlayerId = "me" };
        provider.Changed += () => changes++;
        provider.GameId = "game";
        provider.Active = true;

        // The ticks arrive out of order and must be listed in ascending order.
        Poll(Damages(5, 3, 7));
        Assert.Equal(
            ["3: From = a; To = b; Amount = 1.5; HitCount = 2", "5", "7"],
            provider.LogEntries.Select((entry, i) => i == 0 ? entry.Message : entry.Message[..1]));
        // None of the next four polls adds an entry or raises Changed: 7 is already held, 6 is
        // older than the latest, and the others bring no complete damage. Two of them log an
        // error.
        Poll(Damages(7, 6));
        Poll("""{"Damages":[]}""");
        Poll("""{"Damages":[{"Tick":9,"From":"a"}]}""");
        Poll("no json");
        Assert.Equal((3, 1, 2), (provider.LogEntries.Count, changes, _lines.Errors.Count()));
        Assert.All(_lines.Errors, line => Assert.StartsWith("Can't parse response for damage logs: ", line));

        // Adds ticks 8 to 1207 to the three held. Of these 1203 the latest 1000 stay, so the list
        // ends with 1207.
        Poll(Damages([.. Enumerable.Range(8, 1200)]));
        Assert.Equal((1000, "1207:"), (provider.LogEntries.Count, provider.LogEntries[^1].Message[..5]));

        answer = Damages(5000);
        // The clock hasn't moved since the last poll, so this update must not fetch the answer
        // with tick 5000.
        provider.Update();
        Assert.Equal(1000, provider.LogEntries.Count(entry => !entry.Message.StartsWith("5000")));

        void Poll(string response)
        {
            answer = response;
            time += 2;
            provider.Update();
        }
    }

    /// <summary>
    /// HitCount is written as a string, so the parser has to accept a number in quotes.
    /// </summary>
    private static string Damages(params int[] ticks) =>
        $$"""{"Damages":[{{string.Join(',', ticks.Select(tick => $$"""{"Tick":{{tick}},"From":"a","To":"b","Amount":1.5,"HitCount":"2","PlayerId":"me"}"""))}}]}""";

    private sealed class SteppedTime : TimeProvider
    {
        public long Seconds { get; set; }

        /// <summary>
        /// One timestamp unit per second makes Seconds directly the elapsed time that a
        /// TimeProvider user computes.
        /// </summary>
        public override long TimestampFrequency => 1;

        public override long GetTimestamp() => Seconds;
    }

    private sealed class Counter : IEventCounter
    {
        public List<double> Times { get; } = [];

        public void Add(double time)
        {
            // List can't take adds from several threads at once, and lines may be logged from any
            // thread.
            lock (Times)
            {
                Times.Add(time);
            }
        }
    }

    private sealed class BrokenReporter : ICrashReporter
    {
        public string? Seen { get; private set; }

        public void RecordCustomException(string name, string reason, string? stackTrace)
        {
            // Other tests log at the same time.
            if (reason == "f")
            {
                // Stored before the throw, so the test can see that the report arrived although
                // the reporter failed.
                Seen = $"{name} {reason}";
                throw new IOException();
            }
        }
    }
}
