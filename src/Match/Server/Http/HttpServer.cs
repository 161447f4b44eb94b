using System.Globalization;
using System.Net;
using Engine;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.Logs.Engine;

namespace Tharn.Server;

/// <summary>
/// The game server's management interface over HTTP. Who reaches it can end the server, so it listens on this machine alone unless the
/// settings name an address.
/// </summary>
/// <param name="logPath">The folder with the log files.</param>
/// <param name="hasCheats">Also serves what developers use on running matches.</param>
/// <param name="ownNames">Under which operators may call it, besides addresses and localhost.</param>
public sealed class HttpServer(
    IGameServerApi api, IPAddress address, int port, string logPath, bool hasCheats, params IReadOnlyCollection<string> ownNames)
    : GameManagement.IService
{
    public const int TailSize = 100;
    private const int MaxTailSize = 10000;
    private const string Html = "text/html; charset=utf-8";
    private const string Json = "application/json";

    /// <summary>Without the version Prometheus takes nothing.</summary>
    private const string PrometheusText = "text/plain; version=0.0.4; charset=utf-8";

    private readonly AutoServer _www = new("API", ownNames);

    /// <summary>For a browser; says so when the port was taken and the server does without.</summary>
    public string Address => _www.Port == 0 ? "no port" : $"http://{new IPEndPoint(address, _www.Port)}/";

    public void Start()
    {
        // Who asks in the first moment finds every page.
        AddHandlers();
        _www.Start(address, port, port);
        if (_www.Port == 0) Log.Warning($"The management interface can't listen on {address}:{port}. The server runs without it; --http-port takes another.");
    }

    public void Update() => _www.HandleRequestSynchronously();

    public void Stop() => _www.Stop();

    private void AddHandlers()
    {
        foreach (var path in (ReadOnlySpan<string>)["/help", "/"]) _www.AddHandler(path, _ => HelpPage.Create(hasCheats), type: Html);
        _www.AddHandler("/shutdown", _ => Do(api.Shutdown), method: AutoServer.RequestMethod.Post);
        _www.AddHandler("/quick_shutdown", _ => Do(api.QuickShutdown), method: AutoServer.RequestMethod.Post);
        _www.AddHandler("/build_info", _ => GetBuildInfo());
        _www.AddHandler("/games", _ => api.GetGamesList());
        _www.AddHandler("/desc", _ => api.GetFullDesc(), type: Json);
        _www.AddHandler("/metrics", _ => api.GetTelemetry(), type: Json);
        _www.AddHandler("/prometheus", _ => api.GetPrometheusTelemetry(), type: PrometheusText);
        _www.AddHandler((method, path) => method == AutoServer.RequestMethod.Get && path.StartsWith("/log", StringComparison.Ordinal),
            GetLogTail);
        if (!hasCheats) return;
        AddHandler(AutoServer.RequestMethod.Get, "/damage_log", GetDamageLog);
        foreach (var command in CheatCommand.All)
            AddHandler(AutoServer.RequestMethod.Post, command.Prefix, path => command.Execute(api, path));
    }

    private static string Do(Action action)
    {
        action();
        return "";
    }

    private static string GetBuildInfo()
    {
        const string Missing = "BuildInfo file not found in Resources folder!";
        if (Runtime.Current.Content?.LoadResource<TextAsset>(BuildInfo.ResourceName) is { } text) return text.Text;
        Log.Error(Missing);
        return Missing;
    }

    private static int ReadTailSize(string path)
    {
        var query = path.IndexOf('?');
        if (query < 0 || path.Length - query < 4 || !path.AsSpan(query + 1).StartsWith("s=")) return TailSize;
        var size = path[(query + 3)..].Split('&')[0];
        if (int.TryParse(size, NumberStyles.Integer, CultureInfo.InvariantCulture, out var lines)) return Math.Clamp(lines, 1, MaxTailSize);
        Log.Exception(new FormatException($"\"{size}\" is no number of log lines."));
        return TailSize;
    }

    private byte[] GetLogTail(string path)
    {
        var lines = ReadTailSize(path);
        var files = Directory.Exists(logPath) ? LogFilesManager.GetLastLogFiles(logPath) : [];
        // Whoever was started for the same port by mistake has left a newer one.
        var file = files.LastOrDefault(one => one.EndsWith($"_{Environment.ProcessId}.log", StringComparison.Ordinal)) ?? files.LastOrDefault();
        return File.Exists(file)
            ? FileEx.WriteSafeReadTailBytes(file, lines)
            : System.Text.Encoding.UTF8.GetBytes($"Log file {file} not found");
    }

    private string GetDamageLog(string path)
    {
        var pieces = path.Replace("/damage_log/", "").Split('/');
        return pieces.Length == 1 ? api.GetDamageLog(pieces[0]) : "Command " + path + " has wrong parameter quantity";
    }

    private void AddHandler(AutoServer.RequestMethod method, string prefix, Func<string, string> handle) => _www.AddHandler(
        (asked, path) => asked == method && path.StartsWith(prefix, StringComparison.Ordinal),
        path => System.Text.Encoding.UTF8.GetBytes(handle(path)));
}
