using Nexarch.Common;
using Nexarch.Common.Threading;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>A player's client without a game around it.</summary>
internal sealed class TestClient : IDisposable
{
    public const string Lobby = "duels";

    private readonly GatewayClient _client;
    private readonly Timer _service;
    private readonly TurnedClock? _clock;

    /// <param name="clock">By which the backend lets players wait.</param>
    public TestClient(IGatewayConnectionFactory connections, TurnedClock? clock = null)
    {
        _clock = clock;
        // A backend in a process of its own may freeze. One in the test's process is only slow.
        var silence = clock is null ? TimeSpan.FromSeconds(20) : Waiting.Patience;
        _client = new GatewayClient("test", connections, new GatewayClientSettings { LastReceivedMessageTimeout = silence });
        _service = new Timer(_ => _client.Service(), null, 0, 2);
        Api = new GatewayApi(_client, GatewayJson.Instance);
    }

    public GatewayApi Api { get; }

    public bool IsConnected => _client.State == GatewayConnectionState.Connected;

    public string Token { get; private set; } = "";

    public void Disconnect() => _client.Disconnect("for a while");

    public Task Connect() => _client.Connect();

    public async Task<AuthResult.Authenticated> SignIn(string token = "", IReadonlyBundle? parameters = null)
    {
        await _client.Connect();
        var factors = new Factors { InstallToken = token.Length == 0 ? default : Option.Some(new InstallToken(token)) };
        var result = (AuthResult.Authenticated)await Wait(Api.AuthF(factors, parameters, null, bindDisabled: false));
        Token = result.Unused.InstallToken.TryGetValue(out var created) ? created.Value : token;
        return result;
    }

    public Task<Transaction> Execute(ICommand command, string? transactionId = null) =>
        Wait(Api.ExecuteF(command, transactionId is null ? TransactionId.Generate() : new TransactionId(transactionId)));

    public Task<Nexarch.Gateway.Protocol.Response> Ask(Nexarch.Gateway.Protocol.Request request) =>
        Wait(_client.HandleF(RequestId.Generate(), request, TimeSpan.FromSeconds(30)));

    /// <summary>Before a match server offers itself, since whoever is alone for a second plays a bot.</summary>
    public static async Task Search(params TestClient[] clients)
    {
        foreach (var client in clients)
            Assert.IsType<InProgressResult>(await client.Api.FindGameAsync(new LobbyId(Lobby), ReadonlyBundle.Empty));
    }

    /// <summary>Asks for a match as a game does, until there is one. After two seconds time waits for those who make it.</summary>
    public async Task<IFindGameResult> FindGame(string? ticket = null)
    {
        IFindGameResult? found = null;
        var passed = 0;
        await Waiting.UntilAsync(async () =>
        {
            if (passed++ < 40) _clock?.Turn(0.05);
            found = ticket is null
                ? await Api.FindGameAsync(new LobbyId(Lobby), ReadonlyBundle.Empty)
                : await Api.FindGameAsync(new TicketId(ticket), ReadonlyBundle.Empty);
            return found is not InProgressResult;
        }, awaited: "a match for a player");
        return found!;
    }

    public static Task<T> Wait<T>(Future<T> future) => future.ToTask(Nexarch.Common.Threading.Execute.OnSystemThreadPool);

    public void Dispose()
    {
        _service.Dispose();
        _client.Disconnect("over");
    }
}
