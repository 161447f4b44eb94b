using Client.VideoAds;
using Nexarch.Domain.Model.Game;
using Nexarch.Gateway.Client.Domain.Model;
using Session.Models;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Client.Battle.Tests;

/// <summary>Answers with a rehearsed result, unless a test has queued other answers.</summary>
public sealed class MadeUpBackend(RehearsedResult result) : IMetaModel
{
    public Queue<Task<GameResult?>> Results { get; } = [];

    public Task<MetaResponse>? Snapshot { get; set; }

    public Task<MetaResponse>? Bonus { get; set; }

    public List<string> Calls { get; } = [];

    public MetaState State { get; set; } = MetaState.Connected;

    public string PlayerId => RehearsedResult.PlayerId;

    public string PlayerName => PlayerId;

    public int? GamesCount => 9;

    public TharnCatalog Catalog => result.Catalog;

    public int CatalogVersion => 1;

    public string UpdateLink => "";

    public TharnPlayerSnapshot LatestPlayerSnapshot => result.After;

    public DateTimeOffset MetaServerTime => RehearsedResult.Now;

    public Task<GameResult?> GetMatchResultAsync(string gameId) => Answer("get");

    public Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic) => Answer("save " + statistic.GameId);

    public Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer) => Snapshot ?? Task.FromResult(new MetaResponse(result.After));

    public Task<MetaResponse> ReceiveBattleResultVideoAdBonus(string battleId, string placement)
    {
        Calls.Add("bonus " + placement);
        return Bonus ?? Task.FromResult(new MetaResponse(result.After));
    }

    public void Update(TimeData timeData) => throw new NotSupportedException();

    public void Disconnect() => throw new NotSupportedException();

    public Task<IFindGameResult?> FindGameAsync(TimeSpan waitTime, string mapPreference) => throw new NotSupportedException();

    public Task<IFindGameResult?> FindSquadGameAsync(TimeSpan waitTime, string ticketId) => throw new NotSupportedException();

    public Task StopFindingGameAsync() => throw new NotSupportedException();

    public Engine.IAsyncResult<TharnCatalog> GetNewestCatalog() => throw new NotSupportedException();

    private Task<GameResult?> Answer(string call)
    {
        Calls.Add(call);
        return Results.TryDequeue(out var answer) ? answer : Task.FromResult<GameResult?>(result.GameResult);
    }
}

/// <summary>Videos that run until a test ends them.</summary>
public sealed class MadeUpVideos : IVideoAdsProvider
{
    public bool IsAvailable { get; set; } = true;

    public IVideoAdInstance? Current { get; private set; }

    public List<string> Calls { get; } = [];

    public IVideoAdInstance Show(string placement)
    {
        Calls.Add("show");
        return Current = new VideoAdInstance(placement) { State = VideoAdShowState.InProgress };
    }

    public void DisposeAd(IVideoAdInstance ad) => Calls.Add("dispose");

    public void SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step) => Calls.Add($"{stepNumber} {step}");
}
