using System.Text.Json;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.News;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Meta.Tests;
using Tharn.Net.Gameplay;

namespace Client.Lobby.Tests;

/// <summary>A signed-in player whose commands run through the whole game at once, without a network.</summary>
internal sealed class PlayedMetaData : IMetaData, IDisposable
{
    private readonly TestGame _game;
    private readonly bool _ownsGame;
    private readonly HashSet<string> _receipts = [];
    private PlayerState _player;

    public PlayedMetaData(TestCatalog? catalog = null) : this(new TestGame(catalog), "player") => _ownsGame = true;

    /// <summary>One of the players of a game.</summary>
    public PlayedMetaData(TestGame game, string player)
    {
        (_game, PlayerId) = (game, player);
        _player = _game.SignIn(player);
        Catalog = TharnCatalog.Create(_game.Catalog);
        Load();
    }

    public event Action? PlayerChanged;

    /// <summary>What the player sent, in order.</summary>
    public List<ICommand> Sent { get; } = [];

    /// <summary>The link is lost: nothing arrives.</summary>
    public bool IsCut { get; set; }

    /// <summary>The rules allow nothing.</summary>
    public bool Refuses { get; set; }

    /// <summary>The link is lost between an order and its answer, once: the order is carried out all the same.</summary>
    public bool LosesAnswer { get; set; }

    /// <summary>Answers come only once this has ended. Null for at once.</summary>
    public TaskCompletionSource? Delay { get; set; }

    public MetaState State => IsCut ? MetaState.Connecting : MetaState.Connected;

    public string PlayerId { get; }

    public TharnCatalog Catalog { get; }

    public TharnPlayerSnapshot? LatestPlayerSnapshot { get; private set; }

    public DateTimeOffset MetaServerTime => _game.Now + Ahead;

    /// <summary>The client's clock is by so much ahead of the backend's.</summary>
    public TimeSpan Ahead { get; set; }

    public IReadOnlyCollection<NewsItem> News => [];

    public SquadSandbox? Squad => null;

    public string? SocialName => null;

    public bool IsNewUser => false;

    public IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous => [];

    public bool IsValidSinceLastRequest => true;

    /// <summary>Does something to the player that no command does.</summary>
    public void Change(Action<TharnPlayer, ITharnAnalytics> change)
    {
        _game.Change(_player, player => change(player, new TestPlayer(new TestCatalog())));
        Load();
    }

    public void Pay(int amount, string currency) =>
        Change((player, _) => player.Wallet.Grant(amount, Currency.ValueOf(currency), CurrencySource.Free));

    public void TurnClock(TimeSpan by) => _game.UtcNow += by;

    /// <summary>He comes back from a match.</summary>
    public void Finish(string id, DirezIrorodedGameStatistics statistics)
    {
        _game.Finish(_player, id, statistics);
        Load();
    }

    public async Task<MetaResponse> Send(ICommand command)
    {
        Sent.Add(command);
        var hasLeft = !IsCut;
        if (Delay is { } delay) await delay.Task;
        if (IsCut) return new MetaResponse(LatestPlayerSnapshot) { IsSuccess = false, IsLost = hasLeft };
        try
        {
            if (Refuses) throw new TharnException("Not today.");
            var transaction = _game.Send(_player, command);
            if (LoseAnswer()) return new MetaResponse(LatestPlayerSnapshot) { IsSuccess = false, IsLost = true };
            Load();
            return new MetaResponse(LatestPlayerSnapshot)
            {
                Transaction = transaction,
                Events = [.. transaction.Events.Where(one => one.Stage == OperationStage.HandleCommand).Select(one => one.Event)],
            };
        }
        catch (Exception exception)
        {
            return new MetaResponse(LatestPlayerSnapshot) { IsSuccess = false, ErrorMessage = exception.Message };
        }
    }

    public Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer) =>
        reloadFromServer && Delay is { } delay ? Reload(delay.Task) : Task.FromResult(Read(reloadFromServer));

    public void Dispose()
    {
        if (_ownsGame) _game.Dispose();
    }

    public void SetPreferredToken(PreferredToken token)
    {
    }

    public void SignOut()
    {
    }

    public void Disconnect() => throw new NotSupportedException();

    public void ApplyGcAuthenticationProblem() => throw new NotSupportedException();

    /// <summary>A receipt that was handled before brings nothing more.</summary>
    public Task<MetaResponse> HandleReceipt(string receipt)
    {
        if (IsCut) return Task.FromResult(new MetaResponse(LatestPlayerSnapshot) { IsSuccess = false });
        try
        {
            if (!_receipts.Contains(receipt))
                _game.Buy(_player, JsonDocument.Parse(receipt).RootElement.GetProperty("Payload").GetString()!);
            _receipts.Add(receipt);
        }
        catch (PurchaseVerificationException refusal)
        {
            return Task.FromResult(new MetaResponse(LatestPlayerSnapshot) { IsSuccess = false, ErrorMessage = refusal.Message });
        }

        if (LoseAnswer()) return Task.FromResult(new MetaResponse(LatestPlayerSnapshot) { IsSuccess = false });
        Load();
        return Task.FromResult(new MetaResponse(LatestPlayerSnapshot));
    }

    public Task<MetaResponse> GetNews(string locale) => GetPlayerSnapshot(false);

    public Task<GameResult?> GetMatchResultAsync(string gameId) => throw new NotSupportedException();

    public Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic) => throw new NotSupportedException();

    public Task<MetaSquadResponse> CreateAndJoinSquad() => RefuseSquad();

    public Task<MetaSquadResponse> JoinSquad(string squadId) => RefuseSquad();

    public Task<MetaSquadResponse> GetSquad(string squadId) => RefuseSquad();

    public Task<MetaSquadResponse> LeaveSquad() => RefuseSquad();

    public Task<MetaSquadResponse> UpdateSquad() => RefuseSquad();

    public Task<MetaSquadResponse> CreateMatchmakingTicket() => RefuseSquad();

    private async Task<MetaSquadResponse> RefuseSquad()
    {
        if (Delay is { } delay) await delay.Task;
        return new MetaSquadResponse { ErrorType = MetaSquadErrors.UnknownError };
    }

    private async Task<MetaResponse> Reload(Task delay)
    {
        await delay;
        return Read(true);
    }

    private MetaResponse Read(bool reloadFromServer)
    {
        // The backend does what is due, such as new quests, before it answers.
        if (!IsCut && reloadFromServer) _player = _game.SignIn(PlayerId);
        if (!IsCut) Load();
        return new MetaResponse(LatestPlayerSnapshot) { IsSuccess = !IsCut };
    }

    private bool LoseAnswer()
    {
        if (!LosesAnswer) return false;
        (LosesAnswer, IsCut) = (false, true);
        return true;
    }

    /// <summary>The link is back, and the player as he is now.</summary>
    public void Reconnect()
    {
        IsCut = false;
        Load();
    }

    private void Load()
    {
        var stored = _game.Read(_player);
        LatestPlayerSnapshot = new TharnPlayerSnapshot(stored.Snapshot, stored.Version, Catalog);
        PlayerChanged?.Invoke();
    }
}
