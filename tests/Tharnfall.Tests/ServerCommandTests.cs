using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;

namespace Tharnfall.Tests;

/// <summary>The dedicated server as its operator meets it: a process of its own.</summary>
public sealed class ServerCommandTests : IDisposable
{
    /// <summary>Enough for a small, busy machine to build all content first.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(15);

    /// <summary>Their logs go where nobody else looks.</summary>
    private readonly TemporaryFolder _home = new();
    private readonly List<Process> _started = [];

    public void Dispose()
    {
        foreach (var process in _started)
        {
            process.Kill();
            process.WaitForExit();
            process.Dispose();
        }

        _home.Dispose();
    }

    [Fact]
    public async Task AServerStartsAnswersItsOperatorAndEnds()
    {
        using var operators = new ReservedPort();
        // Below the ports that the system gives away, and no other test has the same.
        var port = operators.Number - 30_000;
        var server = Start("server", "--port", $"{port}", "--http-port", $"{operators.Number}", "--matches", "1");
        // Before it is ready it may have content to build, and tells how far it is.
        string? line;
        do line = await server.StandardOutput.ReadLineAsync().WaitAsync(Patience);
        while (line?.Contains("The game server is ready") == false);
        Assert.Contains(operators.Address, line);

        using var operatorsTool = new HttpClient { BaseAddress = new Uri(operators.Address) };
        await Waiting.UntilAsync(async () => (await operatorsTool.GetStringAsync("games")).Contains("Id:bot:10"));
        Assert.Contains("added client 'Bot 1:bot:1' to WorldState", await operatorsTool.GetStringAsync("log?s=1000"));
        Assert.Contains("\nerrors_1min 0\n", await operatorsTool.GetStringAsync("prometheus"));
        await CheckThatBotsHaveNoDevice(port);
        CheckThatItHasNoDevice(server);
        (await operatorsTool.PostAsync("quick_shutdown", null)).EnsureSuccessStatusCode();
        await server.WaitForExitAsync().WaitAsync(Patience);
        Assert.Equal(0, server.ExitCode);
    }

    [Fact]
    public async Task WithoutAPortForPlayersItSaysSoAndEnds()
    {
        using var taken = new Socket(AddressFamily.InterNetworkV6, SocketType.Dgram, ProtocolType.Udp) { DualMode = true };
        taken.Bind(new IPEndPoint(IPAddress.IPv6Any, 0));
        var port = ((IPEndPoint)taken.LocalEndPoint!).Port;
        var server = Start("server", "--port", $"{port}");
        var complaint = await server.StandardError.ReadToEndAsync().WaitAsync(Patience);
        await server.WaitForExitAsync();
        Assert.Equal(1, server.ExitCode);
        Assert.Contains($"The game server can't listen on UDP port {port}.", complaint);
    }

    [Fact]
    public async Task WhatKeepsABackendFromStartingIsSaidInOneLine()
    {
        var file = _home["noise"];
        await File.WriteAllTextAsync(file, "nothing that anybody could use");
        using var taken = new TcpListener(IPAddress.IPv6Any, 0);
        taken.Start();
        var port = ((IPEndPoint)taken.LocalEndpoint).Port;
        Assert.Contains($"The certificate {file} can't be used", await Complain("--certificate", file));
        Assert.Contains("holds no connection string", await Complain("--database", file));
        Assert.Contains($"Can't listen on TCP port {port}", await Complain("--port", $"{port}", "--match-port", "0"));

        async Task<string> Complain(params string[] options)
        {
            var backend = Start(["backend", .. options]);
            var complaint = await backend.StandardError.ReadToEndAsync().WaitAsync(Patience);
            return Assert.Single(complaint.Trim().Split('\n'));
        }
    }

    [Fact]
    public async Task ClientsFindABackendByTheNamesThatItsOperatorTypes()
    {
        var backend = Start("backend", "--name", "MÜLLER.example.org.,*.Example.net", "--port", "0", "--match-port", "0");
        Assert.Contains("ready", await backend.StandardOutput.ReadLineAsync().WaitAsync(Patience));
        using var certificate = X509CertificateLoader.LoadPkcs12FromFile(_home["Tharnfall/backend/server.pfx"], null);
        foreach (var name in (string[])["müller.example.org", "one.example.net"])
            Assert.True(certificate.MatchesHostname(new Uri($"tcp://{name}").IdnHost), name);
    }

    private async Task CheckThatBotsHaveNoDevice(int port)
    {
        var bots = Start("bots", "--count", "1", "--connect", $"127.0.0.1:{port}");
        Assert.StartsWith("Log: ", await bots.StandardOutput.ReadLineAsync().WaitAsync(Patience));
        CheckThatItHasNoDevice(bots);
    }

    /// <summary>Store, statistics and all else that a player's device gives him work on threads of their own.</summary>
    private static void CheckThatItHasNoDevice(Process process)
    {
        // Elsewhere the names of threads are not to be read.
        if (!OperatingSystem.IsLinux()) return;
        Assert.DoesNotContain(
            Directory.GetDirectories($"/proc/{process.Id}/task").Select(ReadName),
            name => name.StartsWith("Native Service") || name.StartsWith("Device interf") || name.StartsWith("Tallyo"));

        static string ReadName(string thread)
        {
            try
            {
                return File.ReadAllText(Path.Combine(thread, "comm"));
            }
            catch (IOException)
            {
                // It has ended meanwhile.
                return "";
            }
        }
    }

    private Process Start(params string[] arguments)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Tharnfall.dll");
        var start = new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = _home.Path;
        // Killed, it could not take its debugging pipes out of the temporary folder.
        start.Environment["DOTNET_EnableDiagnostics"] = "0";
        var process = Process.Start(start)!;
        _started.Add(process);
        return process;
    }
}
