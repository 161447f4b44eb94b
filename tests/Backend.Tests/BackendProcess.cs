using System.Diagnostics;
using Backend.Clients;
using Backend.Operators;
using Nexarch.Common.Logging;
using Nexarch.GameGateway.Client;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>A backend in a process of its own, which can be killed or frozen at any moment.</summary>
internal sealed class BackendProcess : IDisposable
{
    private readonly Process _process;
    private readonly string _folder;

    public BackendProcess(string database, string folder, string? address = null, Dictionary<string, string>? environment = null)
    {
        _folder = folder;
        var start = new ProcessStartInfo(
            "dotnet",
            [Path.Combine(AppContext.BaseDirectory, "Backend.Tests.dll"), "backend", database, folder,
                .. address is null ? [] : new[] { address }])
        {
            RedirectStandardOutput = true,
            // Killed, it could not take its debugging pipes out of the temporary folder.
            Environment = { ["DOTNET_EnableDiagnostics"] = "0" },
        };
        foreach (var (name, value) in environment ?? []) start.Environment[name] = value;
        _process = Process.Start(start)!;
        var ports = (_process.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The backend ended at once.")).Split(' ');
        (ClientPort, MatchPort) = (int.Parse(ports[0]), int.Parse(ports[1]));
    }

    /// <summary>
    /// Processes of one backend find each other at the same port of different addresses, which another run of the tests must not have.
    /// </summary>
    /// <param name="process">A number that no other test has.</param>
    public static string AddressOf(int process) =>
        $"127.{1 + ((Environment.ProcessId >> 8) % 254)}.{Environment.ProcessId % 256}.{process}";

    /// <summary>On a busy machine the others may take it for dead before it is ready. Then it ends, and is to be started again.</summary>
    public static BackendProcess Insist(Func<BackendProcess> start)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return start();
            }
            catch (InvalidOperationException) when (tries < 5)
            {
                // It said why on its way out.
            }
        }
    }

    public static string CreateSharedDatabase() =>
        PostgresServer.Instance.CreateDatabase() + ";Options=-c idle_in_transaction_session_timeout=3s";

    /// <summary>Where operators reach the backend of that address.</summary>
    public static string SocketOf(string folder, string address) => OperatorSocket.FileIn(Path.Combine(folder, address));

    public int ClientPort { get; }

    public int MatchPort { get; }

    public void Signal(string name) => Process.Start("kill", [$"-{name}", $"{_process.Id}"]).WaitForExit();

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }

    public IGatewayConnection Connect(ILog log) => new GatewayTlsConnectionFactory(
        "localhost", ClientPort, TimeSpan.FromSeconds(10), trustedRoots: Certificates.FindAuthority(_folder)).CreateConnection(log);

    public IGatewayConnection ConnectMatchServer(ILog log) =>
        new GameGatewayTcpConnectionFactory("127.0.0.1", MatchPort, TimeSpan.FromSeconds(5)).CreateConnection(log);
}

/// <summary>Leads to whichever process serves now.</summary>
internal sealed class Connections(Func<ILog, IGatewayConnection> connect) : IGatewayConnectionFactory
{
    public IGatewayConnection CreateConnection(ILog log) => connect(log);
}
