using System.Net;
using Backend;
using Backend.Clients;
using Backend.Tests;

// DATABASE FOLDER [ADDRESS]: a backend of the test game, whose certificates are in the folder. It says its ports when it is ready.
var host = BackendHost.Start(new BackendSettings
{
    Game = TestBackend.Game,
    Database = args[0],
    Address = args.Length > 2 ? IPAddress.Parse(args[2]) : null,
    Clients = new(IPAddress.Loopback, 0, Certificates.LoadOrCreate(args[1])),
    Matches = new(IPAddress.Loopback, 0),
});
Console.WriteLine($"{host.ClientPort} {host.MatchPort}");
await Task.Delay(Timeout.Infinite);
