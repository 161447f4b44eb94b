using System.Net;
using Backend;
using Backend.Clients;
using Backend.Tests;
using Xunit.Runner.InProc.SystemConsole;

if (args is not ["backend", ..]) return await ConsoleRunner.Run(args);

// backend DATABASE FOLDER [ADDRESS]: a backend of the test game, whose certificates are in the folder. It says its ports when it is ready.
var host = BackendHost.Start(new BackendSettings
{
    Game = TestBackend.Game,
    Database = args[1],
    Address = args.Length > 3 ? IPAddress.Parse(args[3]) : null,
    Clients = new(IPAddress.Loopback, 0, () => Certificates.LoadOrCreate(args[2])),
    Matches = new(IPAddress.Loopback, 0),
    OperatorSocket = BackendProcess.SocketOf(args[2], args.Length > 3 ? args[3] : "alone"),
});
Console.WriteLine($"{host.ClientPort} {host.MatchPort}");
await Task.Delay(Timeout.Infinite);
return 0;
