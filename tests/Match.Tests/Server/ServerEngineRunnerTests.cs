using System.Text.Json;
using Common.Packer;
using Match.Tests.Net;
using Nexarch.Domain.Model;
using Tharn.Net;
using Tharn.Server;
using Tharn.Server.Meta;

namespace Match.Tests.Server;

public sealed class ServerEngineRunnerTests : IDisposable
{
    private readonly TestServer _server = new();

    private ServerEngineRunner Runner => _server.Runner;

    private TestBackend Backend => _server.Backend;

    public void Dispose() => _server.Dispose();

    [Fact]
    public void PlayersComeInOneAFrameAndIntoOneMatch()
    {
        _server.Start();
        Assert.Equal(["api", "connect", "catalog", "games 7"], Backend.Calls);
        _server.Join("first");
        _server.Join("second");
        var silent = _server.Join(null);
        _server.Frame();
        Assert.Equal(1, Assert.Single(Runner.Instances).ClientManager.Stats.TotalClientCount);
        _server.Frame();
        Assert.Equal(2, Assert.Single(Runner.Instances).ClientManager.Stats.TotalClientCount);
        _server.Frame();
        Assert.True(silent.IsConnected);
        silent.Disconnect();
        _server.Frame();
        Assert.Contains("Removed disconnected client ", _server.Log);

        var lost = _server.Join("third", gameId: "gone");
        _server.Run(0.1);
        Assert.False(lost.IsConnected);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void WithoutCatalogOrOnItsWayDownTheServerMakesNoMatches(bool hasCatalog, bool isShuttingDown)
    {
        if (!hasCatalog) Backend.LastCatalog = null;
        _server.Start();
        if (isShuttingDown) Runner.Shutdown();
        _server.Join("somebody");
        _server.Run(0.5);
        Assert.Empty(Runner.Instances);
    }

    [Fact]
    public void StrangersTakeNoRoomFromPlayersWhomTheBackendSends()
    {
        Backend.SendsPlayers = true;
        _server.Start();
        var stranger = _server.Join("stranger");
        _server.Run(0.5);
        Assert.False(stranger.IsConnected);
        Assert.Empty(Runner.Instances);
    }

    [Fact]
    public void TheBackendsMatchesBeginAtOnceAndInTheirOrder()
    {
        _server.Start();
        Backend.Requests.Add(new FullGameCreationRequest("late"));
        Backend.Requests.Add(new FullGameCreationRequest("one") { Ready = true, CreationLog = "Creating game one" });
        Backend.Requests.Add(new FullGameCreationRequest("two") { Ready = true });
        _server.Run(0.2);
        Assert.Equal(["one", "two"], Runner.Instances.Select(game => game.Id));
        Assert.Equal("late", Assert.Single(Backend.Requests).Id);
        Assert.Contains("Creating game one", _server.Log);
    }

    [Fact]
    public void AServerInTroubleBeginsOneMatchInTenSeconds()
    {
        _server.Start();
        for (var i = 0; i < 1000; i++) _server.Telemetry.Saturation.Add(3, _server.Now);
        _server.Run(11);
        Backend.Requests.Add(new FullGameCreationRequest("one") { Ready = true });
        Backend.Requests.Add(new FullGameCreationRequest("two") { Ready = true });
        _server.Run(9.5);
        Assert.Equal("one", Assert.Single(Runner.Instances).Id);
        _server.Run(1);
        Assert.Equal(2, Runner.Instances.Count);
    }

    [Fact]
    public void AMatchThatIsNotAcceptedYetIsBuiltOnceAndItsPlayersWaitForIt()
    {
        _server.Start();
        var answer = new TaskCompletionSource<bool>();
        Backend.Accept = () => answer.Task;
        Backend.Requests.Add(new FullGameCreationRequest("game") { Ready = true });
        _server.Run(1);
        Backend.Requests.Add(new FullGameCreationRequest("game") { Ready = true });
        var player = _server.Join("early", gameId: "game");
        _server.Run(1);
        Assert.True(player.IsConnected);
        answer.SetResult(true);
        _server.Run(1);
        // The backend said so before it was accepted, and a busy server hears it late.
        Backend.Requests.Add(new FullGameCreationRequest("game") { Ready = true });
        _server.Run(1);
        Assert.Equal(1, Assert.Single(Runner.Instances).ClientManager.Stats.TotalClientCount);
        Assert.Single(Backend.Calls, "accept game");
    }

    /// <summary>Otherwise he could stand around in many, and each would pay him for the whole time.</summary>
    /// <param name="plays">Else he only knocks, as what he said long ago does when it arrives.</param>
    /// <param name="isSent">By the backend. Elsewhere anybody can come under his id.</param>
    [Theory]
    [InlineData(true, true, true)]
    [InlineData(false, true, false)]
    [InlineData(true, false, false)]
    public void WhoeverBeginsToPlayLeavesTheMatchThatHeWasIn(bool plays, bool isSent, bool leaves)
    {
        _server.Start();
        Backend.Requests.Add(new FullGameCreationRequest("one") { Ready = true });
        if (isSent) Backend.Requests.Add(new FullGameCreationRequest("other") { Ready = true });
        else _server.Join("stranger");
        _server.Run(0.2);
        Guest[] before = [Enter(0, "player"), Enter(0, "friend")];
        var after = Enter(1, "player", plays);
        Assert.Equal([!leaves, true, true], before.Append(after).Select(line => line.IsConnected));

        // He may come back, and then leaves the other one.
        var back = Enter(0, "player");
        Assert.Equal((!leaves, true), (after.IsConnected, back.IsConnected));

        Guest Enter(int match, string id, bool confirms = true)
        {
            var line = new Guest(_server.Time, id, "device") { Confirms = confirms };
            Runner.Instances[match].ClientManager.Connect(line);
            _server.Run(2);
            return line;
        }
    }

    [Fact]
    public void AMatchThatNobodyWantsOrThatFailsLeavesNothingBehind()
    {
        _server.Start();
        Backend.Accept = () => Task.FromResult(false);
        Backend.Requests.Add(new FullGameCreationRequest("refused") { Ready = true });
        _server.Run(11);
        Backend.Accept = () => Task.FromException<bool>(new TimeoutException());
        Backend.Requests.Add(new FullGameCreationRequest("unheard") { Ready = true });
        _server.Run(1);
        Backend.Requests.Add(new FullGameCreationRequest("impossible") { Ready = true, MapId = "broken" });
        _server.Run(1);
        Assert.Empty(Runner.Instances);
        Assert.Equal(2, _server.Log.Count(line => line.StartsWith("GameInstance") && line.Contains(" Dispose: ")));
        Assert.Contains("Failed to accept game unheard", _server.Errors);
        Assert.Contains(_server.Errors, line => line.StartsWith("Failed to create game impossible: "));
    }

    [Fact]
    public void TheBackendIsAskedForMorePlayersOnceASecond()
    {
        _server.Start();
        Backend.Requests.Add(new FullGameCreationRequest("game") { Ready = true });
        _server.Run(11);
        Backend.Calls.Clear();
        _server.Run(5);
        Assert.InRange(Backend.Calls.Count(call => call == "extend game"), 4, 5);

        // While an answer is on its way nobody asks again, and a failed one is no reason to give up.
        var answer = new TaskCompletionSource<IReadOnlyList<Team>?>();
        Backend.Extend = () => answer.Task;
        _server.Run(1.1);
        Backend.Calls.Clear();
        _server.Run(5);
        Assert.Empty(Backend.Calls);
        Backend.Extend = () => Task.FromResult<IReadOnlyList<Team>?>([]);
        answer.SetException(new TimeoutException());
        _server.Run(2);
        Assert.NotEmpty(Backend.Calls);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMatchThatAllHaveCalledOffIsOverUnlessSomebodyIsThere(bool hasCome)
    {
        _server.Start();
        Backend.Requests.Add(new FullGameCreationRequest("game") { Ready = true });
        _server.Run(2);
        if (hasCome) _server.Join("somebody", "game");
        _server.Run(0.2);
        Backend.Extend = () => Task.FromResult<IReadOnlyList<Team>?>(null);
        _server.Run(2);
        Assert.Equal(hasCome ? 1 : 0, Runner.Instances.Count);
        Assert.DoesNotContain("results game", Backend.Calls);
    }

    [Fact]
    public void AMatchLeavesWhenItIsOverOrFarTooOld()
    {
        _server.Start();
        _server.Join("somebody");
        _server.Run(1);
        var id = Runner.Instances[0].Id;
        Assert.Equal("Delivered to the game with id " + id, Runner.ExecuteEndGameCommand(id, 2));
        Assert.Equal("Can't find game with id x", Runner.ExecuteEndGameCommand("x", 2));
        _server.Run(1);
        _server.Join("late");
        _server.Run(0.2);
        Assert.Equal(2, Runner.Instances.Count);
        Runner.ExecuteEndGameCommand(Runner.Instances[1].Id, 2);
        _server.Run(12);
        Assert.Equal((0, 2, 2), (Runner.Instances.Count, Runner.FinishedGameCount, _server.Telemetry.FinishedGamesCount.Value));
        Assert.Contains("Game " + id + " disposed", _server.Log);

        _server.Join("somebody");
        _server.Frame();
        _server.Frame(3276);
        Assert.Single(Runner.Instances);
        _server.Frame(1);
        Assert.Empty(Runner.Instances);
        Assert.Contains(_server.Errors, line => line.StartsWith("Game disposed by emergency timeout "));
    }

    [Fact]
    public void AFullOrBusyServerRefusesPlayersAndMakesNoMatches()
    {
        _server.Start();
        for (var i = 0; i < TestServer.MaxMatches * 12; i++)
        {
            _server.Join($"player {i}");
            _server.Frame();
        }

        Assert.Equal(TestServer.MaxMatches, Runner.Instances.Count);
        Assert.DoesNotContain(_server.Log, line => line.Contains("refused"));
        var late = _server.Join("late");
        _server.Frame();
        Assert.False(late.IsConnected);
        Assert.Contains("The server is full with 2 matches: 1 players were refused.", _server.Log);
    }

    [Fact]
    public void EverybodyWaitsForAServerThatIsBusyForAMoment()
    {
        _server.Telemetry.Utilization.Add(-1000, 0);
        _server.Start();
        for (var i = 0; i < 12; i++) _server.Join($"player {i}");
        _server.Run(1);
        foreach (var name in (ReadOnlySpan<string>)["first", "second"])
        {
            var player = _server.Join(name);
            _server.Run(3);
            Assert.True(player.IsConnected, name);
            player.Disconnect();
            _server.Run(3);
        }

        Assert.Single(Runner.Instances);
    }

    [Fact]
    public void AMatchThatAllPeopleHaveLeftEnds()
    {
        _server.Start();
        var player = _server.Join("somebody");
        _server.Run(5);
        player.Disconnect();
        _server.Run(30);
        Assert.Single(Runner.Instances);
        _server.Run(15);
        Assert.Empty(Runner.Instances);
    }

    [Fact]
    public void OperatorsSeeEveryMatch()
    {
        _server.Start();
        _server.Runner.Services.Add(new BotMatches(Runner, count: 3, players: 2));
        _server.Run(25);
        Assert.Equal(3, Runner.Instances.Count);
        Assert.Contains("\nGame debug2:\nClient IsAuthenticated: True, Id:bot:1, Name:Bot 1, Level: ", Runner.GetGamesList());

        using var description = JsonDocument.Parse(Runner.GetFullDesc());
        var game = description.RootElement.GetProperty("Games")[0];
        Assert.Equal("debug1", game.GetProperty("Id").GetString());
        Assert.Equal("Bot 1", game.GetProperty("Clients")[0].GetProperty("Name").GetString());
        Assert.True(game.GetProperty("Attributes").TryGetProperty("age", out _));
        Assert.Equal("Combat", game.GetProperty("Match").GetProperty("State").GetProperty("StateId").GetString());
        using var damage = JsonDocument.Parse(Runner.GetDamageLog("debug1"));
        Assert.Equal(JsonValueKind.Array, damage.RootElement.GetProperty("Damages").ValueKind);

        var unpacker = new BitUnpacker();
        var answer = _server.AskForGames();
        Assert.Equal((byte)ServerPacketContent.GameList, unpacker.RevealType(new PeerMessage(answer, 0, answer.Length)));
        Assert.Equal(3, GameListResponse.Read(unpacker).Games.Count);
    }

    [Fact]
    public void TheServerGoesDownInOrder()
    {
        var services = new List<string>();
        Runner.Services.Add(new FailingService(services));
        Runner.Services.Add(new FailingService(services));
        _server.Start();
        _server.Join("somebody");
        _server.Run(1);
        Runner.Shutdown();
        Runner.Shutdown();
        Assert.Single(Backend.Calls, "shutdown");
        Assert.False(Runner.IsReadyToShutdown());
        _server.Run(0.1);
        Assert.Single(Runner.Instances);

        Backend.Requests.Add(new FullGameCreationRequest("waiting"));
        Runner.QuickShutdown();
        Assert.True(Runner.IsReadyToShutdown());
        Assert.False(_server.IsQuitting);
        _server.Frame();
        Assert.True(_server.IsQuitting);
        Assert.True(_server.IsClosed);
        Assert.Equal(["reject waiting: Shutting down", "stop"], Backend.Calls[^2..]);
        Assert.Equal(["stop", "stop"], services);
    }

    /// <summary>Whatever it does goes wrong.</summary>
    private sealed class FailingService(List<string> calls) : GameManagement.IService
    {
        public void Start()
        {
        }

        public void Update() => throw new InvalidOperationException("update");

        public void Stop()
        {
            calls.Add("stop");
            throw new InvalidOperationException("stop");
        }
    }
}
