using System.Net;
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using VelCheats.Log;
using VX.Common.Net;
using VX.Logs;
using VX.Logs.DefaultImplementations;
using VX.Logs.Engine;
using VX.Logs.Infrastructure;

namespace Vx.Tests;

/// <summary>The manager is one for the process and takes over its log.</summary>
[CollectionDefinition(nameof(LogManagerTests), DisableParallelization = true)]
[Collection(nameof(LogManagerTests))]
public sealed class LogManagerTests : IDisposable
{
    private readonly IEngineLogTarget _before = EngineLog.Target;
    private readonly LogRecorder _console = new(null, _ => { });
    private readonly Recorder _target = new();

    public LogManagerTests()
    {
        EngineLog.Target = _console;
        LogManager.Initialize();
        LogManager.AddTarget(_target, instantFlush: true);
    }

    public void Dispose()
    {
        LogManager.DisposeLogger();
        LogManager.LogsSeverity = LogLevel.Debug;
        LogManager.Disabled = false;
        LogManager.AppCallLogCallback = null;
        Assert.Same(_console, EngineLog.Target);
        EngineLog.Target = _before;
    }

    [Fact]
    public void ThePlatformsLinesPassThroughTheManagerToTheConsoleOnce()
    {
        LogManager.AddTarget(new EngineConsoleTarget(), instantFlush: true);
        EngineLog.Warning("careful");
        EngineLog.Report(new InvalidOperationException("broken"));
        Assert.Equal(["careful", "broken"], _target.Messages);
        Assert.Equal([EngineLogLevel.Warning, EngineLogLevel.Error], _console.Lines.Select(line => line.Level));
        Assert.Equal("[ Warning ] careful", _console.Lines[0].Text);
    }

    [Fact]
    public void MessagesTellWhereTheyCameFromAndCarryTheirTag()
    {
        LogManager.LogMessageFormatter = new TimeLogMessageFormatter(VerbosityLevel.Info);
        LogManager.Info("hello");
        TaggedLogManager.ForType(this).Info("tagged");
        TaggedLogManager.ForInstance(null).Warning("nothing");
        TaggedLogManager.ForInstance(5, addTypeName: true).Error("wrong", new IOException("disk"));
        var place = $"[{nameof(LogManagerTests)}.{nameof(MessagesTellWhereTheyCameFromAndCarryTheirTag)}:#] ";
        Assert.Equal(
            [$"{place}hello", $"{place}[LogManagerTests] tagged", "[NULL] nothing", "[Int32: 5] wrong\ndisk"],
            _target.Messages.Select(text => Regex.Replace(Regex.Replace(text, @"^\[[^]]+\] \[T:\d+\] ", ""), @":\d+\]", ":#]")));

        using var runtime = new Runtime();
        EngineLog.Info("gone soon", new SceneObject("Lamp").AddComponent<CanvasGroup>());
        Assert.EndsWith("[CanvasGroup.Lamp] gone soon", _target.Messages.Last());
    }

    [Fact]
    public void ATaggedLoggerIsNeverLouderThanTheManager()
    {
        LogManager.LogsSeverity = LogLevel.Warning;
        var log = TaggedLogManager.WithTag("t");
        log.LogsSeverity = LogLevel.Debug;
        log.Info("no");
        log.Warning("yes");
        LogManager.Disabled = true;
        log.Disabled = false;
        LogManager.Disabled = false;
        log.Error("still off");
        Assert.Equal(["yes"], _target.Messages);
    }

    [Fact]
    public void ListenersHearWhatNoConsoleShowsAndEveryException()
    {
        var heard = new List<string>();
        LogManager.AppCallLogCallback = (text, _, type, _) => heard.Add($"{type} {text}");
        LogManager.Info("plain");
        var console = new EngineConsoleTarget();
        LogManager.RemoveTarget(console);
        LogManager.AddTarget(console);
        LogManager.Info("shown");
        LogManager.Error("more", new IOException("disk"));
        Assert.Equal(["Log plain", "Exception disk"], heard);
    }

    [Fact]
    public void AStackTraceBeginsWhereTheMessageWasLogged()
    {
        using var folder = new TemporaryFolder();
        var file = new TextFileTarget(folder.Path, "a.log");
        LogManager.AddTarget(file, instantFlush: true);
        LogManager.Debug("here", addStackTrace: true);
        Assert.Contains(nameof(AStackTraceBeginsWhereTheMessageWasLogged), File.ReadLines(file.FilePath).ElementAt(1));
    }

    [Fact]
    public void AConfigurationMakesItsTargetsAndTrimsOldFiles()
    {
        using var folder = new TemporaryFolder();
        for (var i = 1; i <= 3; i++) File.WriteAllText(folder[$"Tharnfall_100000000{i}.log"], "");

        var config = LogManagerRuntimeInitializer.Read(
            $$"""
            {
              "FlushAtLogsCount": 7,
              "LogMessageFormatterInfo":
              {
                "TypeName": "VX.Logs.Engine.TimeLogMessageFormatter, Vx"
              },
              "LogTargetInfos": [
                {
                  "ConstructorInfo":
                  {
                    "TypeName": "VX.Logs.DefaultImplementations.TextFileTarget, Vx",
                    "Params": { "folder": "{{folder.Path}}", "fileName": "now.log" }
                  }
                },
                { "ConstructorInfo": { "TypeName": "No.Such.Target, Vx" } },
                { "ConstructorInfo": { "TypeName": "System.Text.StringBuilder" } },
                { "ConstructorInfo": { "TypeName": "VelCheats.Log.VelCheatsLogTarget, Vx" }, "IfEngineEditor": true }
              ]
            }
            """);
        config.Initialize();

        LogManager.Info("first");
        Assert.Contains("first", File.ReadAllText(folder["now.log"]));
        Assert.IsType<TimeLogMessageFormatter>(LogManager.LogMessageFormatter);
        Assert.Null(LogManager.GetLogTarget<VelCheatsLogTarget>());
        var files = Directory.GetFiles(folder.Path).Select(Path.GetFileName);
        Assert.Equal(["Tharnfall_1000000003.log", "now.log"], files.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void TheLogViewHearsOfABatchOnceAndOfItsEndNotAtAll()
    {
        var view = new VelCheatsLogTarget();
        var changes = 0;
        view.Changed += () => changes++;
        view.Log([new LogInfo(LogLevel.Info, "a"), new LogInfo(LogLevel.Error, "b")]);
        Assert.Equal([EngineLogType.Log, EngineLogType.Error], view.LogEntries.Select(entry => entry.Type));
        view.Terminate();
        Assert.Empty(view.LogEntries);
        Assert.Equal(1, changes);
    }

    [Fact]
    public async Task ALogFileIsPostedAsAForm()
    {
        using var folder = new TemporaryFolder();
        File.WriteAllText(folder["a.log"], "all the lines");
        using var server = new HttpListener();
        using var port = new ReservedPort();
        server.Prefixes.Add(port.Address);
        server.Start();

        using var done = new ManualResetEventSlim();
        var url = port.Address + "logs";
        Assert.Null(LogFilesManager.UploadLogFile(url, folder["missing.log"], "p", "n", "i"));
        var client = LogFilesManager.UploadLogFile(url, folder["a.log"], "Game", "Müller", "7", _ => done.Set(), _ => done.Set());

        var context = await Waiting.For(server.GetContextAsync());
        var body = await new StreamReader(context.Request.InputStream, Encoding.UTF8).ReadToEndAsync();
        context.Response.Close("thanks"u8.ToArray(), willBlock: true);
        await Waiting.UntilAsync(() => done.IsSet);

        Assert.Equal(("thanks", null), (client!.Text, client.Error));
        Assert.StartsWith("multipart/form-data; boundary=", context.Request.ContentType);
        Assert.DoesNotContain("filename*", body);
        Assert.Matches("(?s)Project.*Game.*ProfileName.*Müller.*ProfileID.*7.*FileLog.*\\.log.*all the lines", body);
    }

    [Fact]
    public async Task AServerThatRefusesOrStaysSilentIsAnError()
    {
        using var server = new HttpListener();
        using var port = new ReservedPort();
        server.Prefixes.Add(port.Address);
        server.Start();
        using var failed = new SemaphoreSlim(0);

        var refused = new NetClient(port.Address) { OnError = _ => failed.Release() };
        refused.SendData();
        var context = await Waiting.For(server.GetContextAsync());
        context.Response.StatusCode = 404;
        context.Response.Close();
        await Waiting.UntilAsync(() => failed.Wait(0));
        Assert.Equal(HttpStatusCode.NotFound, refused.StatusCode);

        var unanswered = new NetClient(port.Address) { OnError = _ => failed.Release(), Timeout = 50 };
        unanswered.SendData();
        await Waiting.UntilAsync(() => failed.Wait(0));
        Assert.IsType<TimeoutException>(unanswered.Error);
    }
}
