using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Tests.Kernel;

public class LoggingTests
{
    [Fact]
    public void AContextPrintsOldestFirstAndStaysAsItWas()
    {
        var player = LogEntry.With("player", "p1");
        var events = player.And("events_count", 3).And("elapsed_total", TimeSpan.FromMilliseconds(1234.5678));
        Assert.Equal("player=p1;events_count=3;elapsed_total=1234.57ms", events.ToString());
        Assert.Equal("player=p1", player.ToString());
    }

    [Fact]
    public void WhoWasThereBeforeTheLogIsHeardAndABrokenOneHarmsNobody()
    {
        var early = LastingLog.Of<LoggingTests>();
        early.Error("nobody hears");
        var log = new RecordedLog();
        early.Error("somebody hears");
        Assert.Equal("somebody hears", log.Text);
        _ = new RecordedLog { IsBroken = true };
        early.Error("nothing", new InvalidOperationException());
    }

    [Fact]
    public void AnOperationLogsItsStepsButNeverTheFirst()
    {
        var log = new ListLog();
        var operation = new Lifecycle(log, LogEntry.With("id", "7"));
        operation.RegisterStep("Early", Option.Some(LogLevel.Warning));
        operation.Begin();
        operation.RegisterStep("Sent", Option.Some(LogLevel.Debug));
        operation.End();
        Assert.Equal(["Begin (id=7)", "Sent (id=7)"], log.Lines[..2]);
        Assert.Matches(@"^End \(id=7;elapsed_total=\d+\.\d\dms\)$", Assert.Single(log.Lines[2..]));
    }

    /// <summary>
    /// Nobody writes lines into the log that look like its own, turns a terminal's colours, or fills the disk with one name.
    /// </summary>
    [Fact]
    public void WhatStrangersSentIsOneShortLine()
    {
        Assert.Equal("Wrong name Ada\uFFFD[  Error  ] \uFFFD[31m\uFFFD", LogQuote.Of("Wrong name Ada\n[  Error  ] \u001B[31m\u202E"));
        Assert.Equal(203, LogQuote.Of(new string('x', 16_000)).Length);
    }

    private sealed class ListLog : ILog
    {
        public readonly List<string> Lines = [];

        public bool IsDebugEnabled => true;

        public bool IsInfoEnabled => true;

        public void Debug(string message) => Lines.Add(message);

        public void Info(string message) => Lines.Add(message);

        public void Warn(string message) => Lines.Add(message);

        public void Error(string message) => Lines.Add(message);

        public void Error(string message, Exception exception) => Lines.Add(message);
    }
}
