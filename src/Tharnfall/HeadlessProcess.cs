using System.Runtime.InteropServices;
using Engine;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.Logs.DefaultImplementations;
using VX.Logs.Engine;

namespace Tharnfall;

/// <summary>Runs a server, bots or a client without a window until somebody ends it: itself, the operator or the system.</summary>
public static class HeadlessProcess
{
    /// <summary>For what network threads still have to say.</summary>
    private static readonly TimeSpan Farewell = TimeSpan.FromMilliseconds(100);

    /// <summary>Answers the exit code.</summary>
    /// <param name="onReady">Everything is composed, and the next frame runs it.</param>
    public static int Run(StartupOptions options, Action<CompositionRoot> onReady)
    {
        if (TakeFolder(options.Role) is { } trouble) Console.Error.WriteLine(trouble);
        Device.WakeOnTime();
        using var runtime = new Runtime();
        using var stop = StopAtSignals(runtime);
        try
        {
            var library = HostContent.OpenLibrary();
            LogManagerRuntimeInitializer.Initialize(name => library.LoadResource<TextAsset>(name)?.Text);
            using var entry = new ApplicationEntryPoint(options, library, Task.FromResult(library)) { Ready = onReady };
            runtime.Run();
            Thread.Sleep(Farewell);
            if (entry.Failure is null) return 0;
            Log.Exception(entry.Failure);
            return 1;
        }
        catch (Exception mistake) when (mistake is SettingsException or ContentException)
        {
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
        finally
        {
            EngineLog.Close();
        }
    }

    /// <summary>Gives this process the folder of its role. Null where that takes files; otherwise says why not, and what helps.</summary>
    public static string? TakeFolder(string role)
    {
        var folder = Device.PersistentFolder = Path.Combine(Device.DataFolder, role);
        try
        {
            Directory.CreateDirectory(folder);
            // It stays empty: a disk that is full today is no reason to look for another folder.
            File.OpenHandle(
                Path.Combine(folder, "probe"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete,
                FileOptions.DeleteOnClose).Dispose();
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return $"Nothing can be kept in {folder}: {error.Message.TrimEnd('.')}. "
                + "Set the variable XDG_DATA_HOME to a folder where this user may write.";
        }
    }

    public static string LogFile => LogManager.GetLogTarget<TextFileTarget>()?.FilePath ?? "none";

    /// <summary>The first signal ends the process in order; another one ends it at once.</summary>
    public static IDisposable StopAtSignals(Runtime runtime) =>
        new Signals(StopAt(PosixSignal.SIGINT, runtime), StopAt(PosixSignal.SIGTERM, runtime));

    private static PosixSignalRegistration StopAt(PosixSignal signal, Runtime runtime)
    {
        var isFirst = true;
        return PosixSignalRegistration.Create(signal, context =>
        {
            context.Cancel = isFirst;
            isFirst = false;
            runtime.MainThread.Post(runtime.Quit);
        });
    }

    private sealed record Signals(PosixSignalRegistration Interrupt, PosixSignalRegistration Terminate) : IDisposable
    {
        public void Dispose()
        {
            Interrupt.Dispose();
            Terminate.Dispose();
        }
    }
}
