using Engine;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.News;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Sandbox;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Client.Testing;

/// <summary>A session that is always signed in and refuses everything: a test overrides what it wants answered.</summary>
public class MadeUpMeta : IMetaModel
{
    public event Action? PlayerChanged;

    /// <summary>All commands so far.</summary>
    public List<ICommand> Commands { get; } = [];

    public MetaState State { get; set; } = MetaState.Connected;

    public virtual string PlayerId => "p";

    public virtual TharnCatalog Catalog => throw new NotSupportedException();

    public virtual TharnPlayerSnapshot? LatestPlayerSnapshot => null;

    public virtual DateTimeOffset MetaServerTime => default;

    public IReadOnlyCollection<NewsItem> News { get; set; } = [];

    public SquadSandbox? Squad => null;

    public string? SocialName => null;

    public bool IsNewUser => false;

    public IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous => [];

    public bool IsValidSinceLastRequest { get; set; } = true;

    public string UpdateLink => "";

    public void TellOfPlayer() => PlayerChanged?.Invoke();

    public virtual void Update(TimeData timeData)
    {
    }

    public virtual void SetPreferredToken(PreferredToken token)
    {
    }

    public virtual void SignOut()
    {
    }

    public virtual void Disconnect()
    {
    }

    public virtual void ApplyGcAuthenticationProblem()
    {
    }

    public virtual Task<MetaResponse> Send(ICommand command)
    {
        Commands.Add(command);
        return Task.FromResult(MetaResponse.Failure);
    }

    public virtual Task<MetaResponse> HandleReceipt(string receipt) => Task.FromResult(MetaResponse.Failure);

    public virtual Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer) => Task.FromResult(new MetaResponse(LatestPlayerSnapshot));

    public virtual Task<MetaResponse> GetNews(string locale) => Task.FromResult(new MetaResponse(LatestPlayerSnapshot));

    public virtual Task<GameResult?> GetMatchResultAsync(string gameId) => Task.FromResult<GameResult?>(null);

    public virtual Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic) => Task.FromResult<GameResult?>(null);

    public virtual Task<MetaSquadResponse> CreateAndJoinSquad() => Refuse();

    public virtual Task<MetaSquadResponse> JoinSquad(string squadId) => Refuse();

    public virtual Task<MetaSquadResponse> GetSquad(string squadId) => Refuse();

    public virtual Task<MetaSquadResponse> LeaveSquad() => Refuse();

    public virtual Task<MetaSquadResponse> UpdateSquad() => Refuse();

    public virtual Task<MetaSquadResponse> CreateMatchmakingTicket() => Refuse();

    public virtual Task<IFindGameResult> FindGameAsync(TimeSpan waitTime, string mapPreference) =>
        Task.FromException<IFindGameResult>(new NotSupportedException());

    public virtual Task<IFindGameResult> FindSquadGameAsync(TimeSpan waitTime, string ticketId) => FindGameAsync(waitTime, "");

    public virtual Task StopFindingGameAsync() => Task.CompletedTask;

    public virtual Engine.IAsyncResult<TharnCatalog> GetNewestCatalog() => AsyncResult<TharnCatalog>.Failed(new NotSupportedException());

    private static Task<MetaSquadResponse> Refuse() => Task.FromResult(new MetaSquadResponse { ErrorType = MetaSquadErrors.UnknownError });
}
