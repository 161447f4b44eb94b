using System.Net.Sockets;
using Backend.Operators;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Gateways;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Nexarch.TestGame;

namespace Backend.Tests;

public sealed class OperatorTests
{
    /// <summary>Options as on the command line: "currency=gold amount=5".</summary>
    private static OrderAnswer Give(TestBackend backend, string name, string subject, string options = "")
    {
        var pairs = options.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(option => option.Split('='));
        return OperatorSocket.Give(backend.OperatorSocket, new Order(name, subject, pairs.ToDictionary(pair => pair[0], pair => pair[1])));
    }

    /// <param name="hasRested">He has only looked at his creatures for so long that the backend put him out of its memory.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task WhoPlaysSeesAtOnceWhatAnOperatorGivesHim(bool hasRested)
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        var player = await client.SignIn();
        if (hasRested) await backend.ForgetPlayers();
        Assert.Equal("Done.", Give(backend, "add-currency", player.PlayerId.Value, "currency=gold amount=50").Text);
        // His client loses its link, and comes back by itself.
        await Waiting.UntilAsync(() => !client.IsConnected);
        Assert.Equal(Game.InitialGold + 50, (await client.SignIn(client.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
        var refused = Give(backend, "add-currency", player.PlayerId.Value, $"currency=gold amount={-2 * Game.InitialGold}");
        Assert.True(refused.IsRefused, refused.Text);
    }

    [Fact]
    public async Task AnOrderForAllReachesEverybodyOnce()
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        using var another = backend.ConnectFromOutside();
        await client.SignIn();
        await another.SignIn();
        var order = new Order("add-currency", OrderBook.All, new Dictionary<string, string> { ["currency"] = "gold", ["amount"] = "5" });
        for (var time = 0; time < 2; time++)
            Assert.Equal("Done for 2 of 2 players.", OperatorSocket.Give(backend.OperatorSocket, order).Text);
        foreach (var one in (TestClient[])[client, another])
            Assert.Equal(Game.InitialGold + 5, (await TestClient.Wait(one.Api.GetPlayerF())).Snapshot.Wallet.GetAmountOf(Game.Gold));
    }

    [Fact]
    public async Task AnIdBelongsToOneOrder()
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        using var another = backend.ConnectFromOutside();
        var (ann, bob) = ((await client.SignIn()).PlayerId.Value, (await another.SignIn()).PlayerId.Value);
        (string Player, string Amount, bool IsRefused)[] orders =
        [
            // What has changed nothing may be corrected.
            (ann, "five", true), (OrderBook.All, $"{-2 * Game.InitialGold}", true),
            (ann, "5", false), (ann, "5", false), (ann, "500", true), (bob, "5", true),
        ];
        foreach (var (player, amount, isRefused) in orders)
        {
            var options = new Dictionary<string, string> { ["currency"] = "gold", ["amount"] = amount };
            var answer = OperatorSocket.Give(backend.OperatorSocket, new Order("add-currency", player, options) { Id = "gift" });
            Assert.Equal(isRefused, answer.IsRefused);
        }

        // An order ends the connection of whom it changes.
        using var later = backend.ConnectFromOutside();
        Assert.Equal(Game.InitialGold + 5, (await later.SignIn(client.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
        using var last = backend.ConnectFromOutside();
        Assert.Equal(Game.InitialGold, (await last.SignIn(another.Token)).PlayerSnapshot.Wallet.GetAmountOf(Game.Gold));
    }

    /// <summary>Scripts go by that alone.</summary>
    [Theory]
    [InlineData("add-currency", OrderBook.All, "currency=silver amount=5")]
    [InlineData("answer", null, "request=unknown text=Hello")]
    [InlineData("close", null, "request=unknown")]
    [InlineData("message", null, "message=unknown")]
    [InlineData("job", OrderBook.All, "job=unknown")]
    [InlineData("purchases", null, "page=-1")]
    [InlineData("find", " ", "")]
    [InlineData("add-many-currencies", null, "sub-commands=[null]")]
    public async Task AnOrderThatHelpsNobodyIsRefused(string name, string? subject, string options)
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        var player = await client.SignIn();
        var answer = Give(backend, name, subject ?? player.PlayerId.Value, options);
        Assert.True(answer.IsRefused);
        // It was a mistake and no accident, after which the order is to be given again.
        Assert.DoesNotContain("--id", answer.Text);
        Assert.DoesNotContain("(Parameter", answer.Text);
        Assert.Empty(PlayerRequests.FindAnswers((await TestClient.Wait(client.Api.GetPlayerF())).Snapshot.Profile.Attributes, "unknown"));
    }

    /// <param name="hasPlayed">His match is over; otherwise it still runs.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task WhoseAccountIsDeletedBeginsAnewAndHisNameIsNowhere(bool hasPlayed)
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        var player = (await client.SignIn()).PlayerId.Value;
        await client.Execute(new RenameCommand("Bartholomew"));
        using var server = backend.ConnectMatchServer();
        await TestClient.Search(client);
        var finding = client.FindGame();
        var duel = await server.Host();
        await finding;
        if (hasPlayed) await server.Report(duel.Id, player);
        await client.Execute(new AskOperatorsCommand("1", PlayerRequests.DeleteAccount, "Bartholomew wants to go."));
        var request = Assert.Single(Give(backend, "requests", "").Rows)!;
        Assert.Equal((player, PlayerRequests.DeleteAccount), (request["player"]!.ToString(), request["subject"]!.ToString()));
        Assert.Equal(player, Assert.Single(Give(backend, "find", "thol").Rows)!["player"]!.ToString());

        Assert.False(Give(backend, OrderBook.Protect, player).IsRefused);

        Assert.Empty(Give(backend, "requests", "").Rows);
        Assert.Equal(player, Assert.Single(Give(backend, "protected", "").Rows)!["player"]!.ToString());
        Assert.Equal("(deleted)", Assert.Single(Give(backend, "find", player).Rows)!["name"]!.ToString());
        Assert.DoesNotContain("\uFFFD", $"{Give(backend, "show", player).Rows}{Give(backend, "latest", "").Rows}");
        await Waiting.UntilAsync(() => !client.IsConnected);
        Assert.NotEqual(player, (await client.SignIn(client.Token)).PlayerId.Value);
        foreach (var file in backend.DatabaseFiles) await Waiting.UntilAsync(async () => !(await ReadText(file)).Contains("Bartholomew"));
    }

    [Fact]
    public async Task AnAnswerReachesWhoAskedOnce()
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        var player = (await client.SignIn()).PlayerId.Value;
        await client.Execute(new AskOperatorsCommand("sword", "", "Where is my sword?"));
        var storage = backend.Host.Services.GetRequiredService<SqlStorage>();
        var (request, _) = Assert.Single(storage.Requests.FindOldest(0, 1));
        Assert.False(Give(backend, "answer", player, "request=sword text=Here.").IsRefused);
        // The first time, the backend had died before it took the request from the list.
        storage.Requests.Add(request);
        Assert.False(Give(backend, "answer", player, "request=sword text=Here.").IsRefused);
        await Waiting.UntilAsync(() => !client.IsConnected);
        var profile = (await client.SignIn(client.Token)).PlayerSnapshot.Profile;
        Assert.Equal(["Here."], PlayerRequests.FindAnswers(profile.Attributes, "sword"));
        Assert.Empty(Give(backend, "requests", "").Rows);
    }

    [Fact]
    public async Task WhoWritesALotHidesNobodysLetter()
    {
        await using var backend = new TestBackend(isService: true);
        using var loud = backend.Connect();
        using var quiet = backend.Connect();
        var player = (await loud.SignIn()).PlayerId.Value;
        await quiet.SignIn();
        for (var letter = 0; letter < 20; letter++) await loud.Execute(new AskOperatorsCommand($"{letter}", "", "Spam"));
        await quiet.Execute(new AskOperatorsCommand("sword", "", "Where is my sword?"));
        Assert.Equal([("Spam", 20), ("Where is my sword?", 1)], ReadRequests());
        Assert.Empty(Give(backend, "requests", "", "page=1").Rows);

        Give(backend, "close", player, "request=0");
        Assert.Equal([("Spam", 19), ("Where is my sword?", 1)], ReadRequests());
        Give(backend, "close", player);
        Assert.Equal([("Where is my sword?", 1)], ReadRequests());

        IEnumerable<(string, int)> ReadRequests() =>
            Give(backend, "requests", "").Rows.Select(row => (row!["text"]!.ToString(), (int)row["waiting"]!));
    }

    [Fact]
    public async Task NobodyElseGivesOrders()
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        var player = (await client.SignIn()).PlayerId.Value;
        foreach (var order in (ICommand[])[new AddCurrencyCommand("gold", 5), new AnswerRequestCommand("1", "Hello")])
            Assert.Contains("restricted", (await Assert.ThrowsAsync<ServerException>(() => client.Execute(order))).Message);

        // The line that the socket takes, at the ports of clients and match servers.
        foreach (var port in (int[])[backend.Host.ClientPort, backend.Host.MatchPort])
        {
            using var stranger = new TcpClient("127.0.0.1", port);
            var line = $$"""{"name":"add-currency","subject":"{{player}}","options":{"currency":"gold","amount":"5" } }""";
            await stranger.GetStream().WriteAsync(System.Text.Encoding.UTF8.GetBytes(line + "\n"));
            Assert.Equal(0, await Waiting.For(stranger.GetStream().ReadAsync(new byte[1]).AsTask()));
        }

        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode Others = ~(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        Assert.Equal(UnixFileMode.None, File.GetUnixFileMode(Path.GetDirectoryName(backend.OperatorSocket)!) & Others);
    }

    [Fact]
    public async Task WhoPlaysAloneDeletesHisAccountHimself()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        var player = (await client.SignIn()).PlayerId;
        await client.Execute(new AskOperatorsCommand("1", PlayerRequests.DeleteAccount, ""));
        client.Disconnect();
        Assert.NotEqual(player, (await client.SignIn(client.Token)).PlayerId);
    }

    private static async Task<string> ReadText(string file)
    {
        await using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        using var reader = new StreamReader(stream, System.Text.Encoding.Latin1);
        return await reader.ReadToEndAsync();
    }
}
