using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.GameGateway.Client;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>A match server that plays no matches, but knows how they end.</summary>
internal sealed class TestMatchServer : IDisposable
{
    private readonly GameGatewayClient _client;
    private readonly Timer _service;
    private readonly GameHostId _id = new(Guid.NewGuid().ToString("N"));

    public TestMatchServer(IGatewayConnectionFactory connections)
    {
        _client = new GameGatewayClient("match server", connections, TimeSpan.FromSeconds(5), compressionEnabled: true);
        _service = new Timer(_ => _client.Service(), null, 0, 2);
        Api = new GameGatewayApi(_client, GatewayJson.Instance);
    }

    public GameGatewayApi Api { get; }

    /// <summary>What it says of itself besides its room.</summary>
    public Dictionary<BundlePath, BundleValue> Attributes { get; } = [];

    public Task Connect() => _client.Connect();

    /// <summary>Offers itself until it has a match that can be joined.</summary>
    public async Task<Nexarch.GameGateway.Client.Domain.Model.Game> Host()
    {
        var game = (await Find())[0];
        await Accept(game.Id);
        return game;
    }

    /// <summary>Offers itself until it has so many matches to build.</summary>
    public async Task<IReadOnlyList<Nexarch.GameGateway.Client.Domain.Model.Game>> Find(int count = 1)
    {
        IReadOnlyList<Nexarch.GameGateway.Client.Domain.Model.Game> games = [];
        await Waiting.UntilAsync(
            async () =>
            {
                try
                {
                    await _client.Connect();
                    games = await Offer(count);
                }
                catch (Exception error) when (error is TimeoutException || _client.State == GatewayConnectionState.Disconnected)
                {
                    // On a busy machine both ends may stand still for so long that one gives the other up. Match servers come back.
                }

                return games.Count == count;
            },
            awaited: $"{count} matches for a server");
        return games;
    }

    /// <summary>Offers itself once.</summary>
    /// <param name="room">For so many matches that have not begun.</param>
    public async Task<IReadOnlyList<Nexarch.GameGateway.Client.Domain.Model.Game>> Offer(int room) => (await Api.HostGamesAsync(
        _id,
        [new LobbyId(TestClient.Lobby)],
        new ReadonlyBundle(new Dictionary<BundlePath, BundleValue>(Attributes) { [HostAttributes.Room] = room }, copyOnWrite: false),
        new HostAndPort("arena", 7777))).Games;

    public Task StopOffering() => Api.CancelHostGamesAsync(_id);

    public Task Accept(GameId game) => Api.AcceptGameAsync(_id, game, null);

    /// <summary>As while nobody has come: fails when nobody will.</summary>
    public Task AskForPlayers(GameId game) => Api.ExtendGameAsync(new ExtendableGame(
        game, new LobbyId(TestClient.Lobby), new CatalogVersion(1), ReadonlyBundle.Empty, [], new HostAndPort("arena", 7777)));

    public Task Report(GameId game, string winner, string? missing = null) => Api.SaveGameResult(Api.EncodeGameResult(
        game, new Dictionary<Nexarch.Domain.Model.Players.PlayerId, Nexarch.Domain.Model.Players.PlayerSnapshot>(),
        new DuelStatistics(winner, missing)));

    public void Dispose()
    {
        _service.Dispose();
        _client.Disconnect();
    }
}
