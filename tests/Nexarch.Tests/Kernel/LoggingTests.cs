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
