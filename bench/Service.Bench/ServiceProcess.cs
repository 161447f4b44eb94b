using System.Diagnostics;

namespace Service.Bench;

/// <summary>One process of the service, which can be killed and started again with the folder that it had.</summary>
internal sealed class ServiceProcess(string folder, string name, Func<string[]> arguments)
{
    /// <summary>As it was built for players, with everything that lies beside it.</summary>
    private static readonly string Program =
        Path.GetFullPath(Path.Combine(
            AppContext.BaseDirectory, "../../Tharnfall", new DirectoryInfo(AppContext.BaseDirectory).Name, "Tharnfall.dll"));

    private readonly string _output = Path.Combine(folder, $"{name}.txt");
    private Process? _process;
    private TaskCompletionSource _ready = new();

    public string Name => name;

    /// <summary>Where it keeps what must outlast it.</summary>
    public string Folder { get; } = Directory.CreateDirectory(Path.Combine(folder, name)).FullName;

    public bool IsRunning => _process is { HasExited: false };

    /// <summary>What it wrote on its terminal: warnings and errors above all.</summary>
    public IEnumerable<string> Output => File.Exists(_output) ? File.ReadLines(_output) : [];

    public void Start()
    {
        var start = new ProcessStartInfo("dotnet", [Program, .. arguments()])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        start.Environment["XDG_DATA_HOME"] = Folder;
        start.Environment["vel_host"] = "127.0.0.1";
        var ready = _ready = new();
        var process = _process = Process.Start(start)!;
        process.OutputDataReceived += (_, line) => Note(line.Data);
        process.ErrorDataReceived += (_, line) => Note(line.Data);
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();

        void Note(string? line)
        {
            if (line is null) return;
            lock (this) File.AppendAllText(_output, line + Environment.NewLine);
            if (line.Contains(" is ready")) ready.TrySetResult();
        }
    }

    /// <summary>It says so itself. Whoever ends before that never will.</summary>
    public async Task WaitUntilReady()
    {
        if (await Task.WhenAny(_ready.Task, _process!.WaitForExitAsync()) != _ready.Task)
            throw new InvalidOperationException($"{name} ended at once: see {_output}");
    }

    public void Kill()
    {
        _process?.Kill();
        _process?.WaitForExit();
    }

    /// <summary>Asks it to end in order.</summary>
    public async Task Stop()
    {
        if (!IsRunning) return;
        using var kill = Process.Start("kill", ["-TERM", $"{_process!.Id}"]);
        if (await Task.WhenAny(_process.WaitForExitAsync(), Task.Delay(TimeSpan.FromSeconds(60))) is not { IsCompletedSuccessfully: true }
            || IsRunning)
        {
            Kill();
        }
    }

    public Task WaitForExit() => _process!.WaitForExitAsync();
}
