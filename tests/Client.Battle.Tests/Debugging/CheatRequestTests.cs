using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Client.Cheats;
using Client.Screens;
using Engine;
using Session.Models;

namespace Client.Battle.Tests;

/// <summary>From a tester's press to the request line that a server reads.</summary>
public sealed class CheatRequestTests : IDisposable
{
    private readonly TcpListener _server = new(IPAddress.Loopback, 0);
    private readonly GameServerRequestModel _requests;

    public CheatRequestTests()
    {
        _server.Start();
        _requests = new GameServerRequestModel(((IPEndPoint)_server.LocalEndpoint).Port);
    }

    public void Dispose() => _server.Dispose();

    [Fact]
    public void OneRequestAtATimeGoesToTheMatchsServerWhateverItsIdHolds()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var window = new FakeCheatWindow().Game;
        var fight = new RehearsedFight(new RehearsedFight.Fighter("Runa", true, 0, 1, 1, 1, 1, 3));
        var gameplay = new MadeUpGameplay(fight.State) { ServerAddress = "127.0.0.1", GameId = "../shutdown?" };
        var model = new ApplicationModelStateFactory(new(gameplay, _requests, null!, null!, null!, 0)).CreateInGameState();
        var updater = new GameCheatUpdater(window);

        window.ExecuteEndGameCommand.Set(CheatEndGameCommandType.Win);
        updater.Update(model, model);
        window.ExecuteHasteCheatCommand.Set();
        updater.Update(model, model);
        runtime.Step(0.02);
        Assert.Equal($"POST /cheat/wingame/..%2Fshutdown%3F/{RehearsedFight.OwnTeam} HTTP/1.1", Answer("done"));
        Until(() => log.Lines.Any(line => line.Text == "done"));
        Assert.False(_server.Pending());
    }

    [Fact]
    public void AServerThatIsNotThereIsAnError()
    {
        _server.Stop();
        var result = _requests.GetRoomList("127.0.0.1");
        Until(() => result.AsyncResultType != AsyncResultType.InProgress);
        Assert.Equal(AsyncResultType.Error, result.AsyncResultType);
        Assert.Contains(nameof(HttpRequestException), result.Result);
    }

    private void Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "") =>
        Waiting.Until(condition, _requests.Update, awaited);

    private string? Answer(string body)
    {
        Until(_server.Pending);
        using var client = _server.AcceptTcpClient();
        using var reader = new StreamReader(client.GetStream());
        var request = reader.ReadLine();
        client.GetStream().Write(System.Text.Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {body.Length}\r\n\r\n{body}"));
        return request;
    }
}
