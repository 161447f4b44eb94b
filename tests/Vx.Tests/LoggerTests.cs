using VX.Logs;
using VX.Logs.DefaultImplementations;
using VX.Logs.Engine;
using VX.Logs.Infrastructure;
using VX.Logs.Utils;

namespace Vx.Tests;

public sealed class LoggerTests
{
    [Fact]
    public void ATargetGetsBatchesByCountAndByVolume()
    {
        using var logger = new Logger(flushAtAge: 60000, flushAtCount: 3, flushAtStrSize: 100);
        var target = new Recorder();
        logger.AddTarget(target);
        Log(logger, "1", "2");
        Assert.Equal(0, target.Batches);
        Log(logger, "3");
        target.Wait(3);
        Assert.Equal(1, target.Batches);
        Log(logger, new string('x', 100));
        target.Wait(4);
    }

    [Fact]
    public void ATargetGetsWhatWaitsWhenTheBatchIsOldEnough()
    {
        using var logger = new Logger(flushAtAge: 30);
        var target = new Recorder();
        logger.AddTarget(target);
        Log(logger, "1");
        target.Wait(1);
    }

    [Fact]
    public void AnInstantTargetAddedLateGetsWhatWaits()
    {
        using var logger = new Logger();
        Log(logger, "1", "2");
        var target = new Recorder();
        logger.AddTarget(target, instantFlush: true);
        Log(logger, "3");
        Assert.Equal(["1", "2", "3"], target.Messages);
    }

    [Fact]
    public void TheLastRecordsAreWrittenBeforeTheTargetsAreClosed()
    {
        var logger = new Logger();
        var target = new Recorder();
        logger.AddTarget(target);
        Log(logger, "1", "2");
        logger.Dispose();
        Log(logger, "late");
        Assert.Equal(["1", "2", "closed"], target.Messages);
    }

    [Fact]
    public void ATargetThatFailsLosesItsBatchAndNothingElse()
    {
        using var log = Engine.EngineLog.Record();
        using var logger = new Logger(flushAtCount: 1);
        var broken = new Recorder { IsBroken = true };
        var sound = new Recorder();
        logger.AddTarget(broken);
        logger.AddTarget(sound);
        Log(logger, "0");
        sound.Wait(1);
        Log(logger, "1");
        sound.Wait(2);
        broken.IsBroken = false;
        Log(logger, "2");
        sound.Wait(3);
        logger.Flush();
        Assert.Equal(["2"], broken.Messages);
        Assert.Equal(["The log can't be written: broken", "The log is written again. 2 records are lost."],
            log.Lines.Select(line => line.Text));
    }

    [Fact]
    public void RemovingTakesOneRegistrationAndClosesTheTarget()
    {
        using var logger = new Logger();
        var target = new Recorder();
        logger.AddTarget(target, instantFlush: true);
        logger.AddTarget(target, instantFlush: true);
        Assert.True(logger.RemoveTarget(target, disposeTarget: false));
        Log(logger, "1");
        Assert.Equal(["1"], target.Messages);
        Assert.Same(target, logger.GetTarget<Recorder>());
        Assert.True(logger.RemoveTarget(target));
        Assert.False(logger.RemoveTarget(target, disposeTarget: false));
        Assert.Equal(["1", "closed"], target.Messages);
    }

    [Theory]
    [InlineData(0, LoadingNotifier.LoadingLevel.Low)]
    [InlineData(5, LoadingNotifier.LoadingLevel.Low)]
    [InlineData(6, LoadingNotifier.LoadingLevel.Normal)]
    [InlineData(100, LoadingNotifier.LoadingLevel.High)]
    [InlineData(101, LoadingNotifier.LoadingLevel.Critical)]
    public void TheRateIsGradedByItsUpperBounds(uint count, LoadingNotifier.LoadingLevel level)
    {
        using var notifier = new LoadingNotifier();
        Assert.Equal(level, notifier.Grade(count));
    }

    [Fact]
    public void TheRateIsToldWhenItsGradeChanges()
    {
        using var notifier = new LoadingNotifier(20);
        using var changed = new BlockingLevels();
        notifier.LoadingLevelChanged += changed.Add;
        notifier.IncreaseOperationsCount(20);
        Assert.Equal(LoadingNotifier.LoadingLevel.Medium, changed.Take());
        Assert.Equal(LoadingNotifier.LoadingLevel.Low, changed.Take());
        var error = Assert.Throws<ArgumentOutOfRangeException>(
            () => notifier.SetThresholdUpperRange(LoadingNotifier.LoadingLevel.Normal, 3));
        Assert.Contains("Error trying set [Normal] to '3' then previous level [0] is '5'. ", error.Message);
    }

    [Fact]
    public void FilesOfOtherProductsAndTheNewestLaunchesStay()
    {
        using var folder = new TemporaryFolder();
        foreach (var name in new[] { "Tharnfall_1000000003.log", "Tharnfall_1000000001.log", "Other_1.log", "Tharnfall_1000000002.log" })
            File.WriteAllText(folder[name], "");

        Assert.Equal(folder["Tharnfall_1000000003.log"], LogFilesManager.GetLogFilePath(folder.Path));
        Assert.Equal(folder["Tharnfall_1000000001.log"], LogFilesManager.GetLogFilePath(folder.Path, 2));
        Assert.Null(LogFilesManager.GetLogFilePath(folder.Path, 3));
        LogFilesManager.ClearLogFiles(folder.Path, 5);
        LogFilesManager.ClearLogFiles(folder.Path, 1);
        Assert.Equal(["Other_1.log", "Tharnfall_1000000003.log"], Directory.GetFiles(folder.Path).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void AProcessThatRunsKeepsItsFile()
    {
        using var folder = new TemporaryFolder();
        var own = new TextFileTarget(folder.Path, LogFilesManager.NewFileName());
        var earlier = folder[$"Tharnfall_1000000001_{Environment.ProcessId}.log"];
        File.WriteAllText(own.FilePath, "");
        File.WriteAllText(earlier, "");
        File.WriteAllText(folder["Tharnfall_9999999999_1.log"], "");
        LogFilesManager.ClearLogFiles(folder.Path, 1);
        Assert.True(File.Exists(own.FilePath));
        Assert.False(File.Exists(earlier));
    }

    [Fact]
    public void ATextFileHoldsOneLineForEachRecordAndItsStackTrace()
    {
        using var folder = new TemporaryFolder();
        var target = new TextFileTarget(folder["logs"], "a.log");
        target.Log([new LogInfo(LogLevel.Info, "one"), new LogInfo(LogLevel.Error, "two", "at a\nat b")]);
        target.Log(new LogInfo(LogLevel.Debug, null));
        Assert.Equal(["[   Info  ] one", "[  Error  ] two", "at a", "at b", "[  Debug  ] "], File.ReadAllLines(target.FilePath));
    }

    private static void Log(Logger logger, params string[] messages)
    {
        foreach (var message in messages) logger.Log(new LogInfo(LogLevel.Info, message));
    }

    private sealed class BlockingLevels : System.Collections.Concurrent.BlockingCollection<LoadingNotifier.LoadingLevel>
    {
        public new LoadingNotifier.LoadingLevel Take()
        {
            Assert.True(TryTake(out var level, 60_000));
            return level;
        }
    }
}
