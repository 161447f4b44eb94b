using Client.Testing;
using Client.VideoAds;
using Nexarch.Domain.Model.Game;
using Nexarch.Sandbox;
using Session.Models;
using Tharn.Meta;
using Tharn.Meta.Commands;
using Tharn.Net.Gameplay;

namespace Client.Battle.Tests;

/// <summary>Answers with a rehearsed result, unless a test has queued other answers.</summary>
public sealed class MadeUpBackend(RehearsedResult result) : MadeUpMeta
{
    public Queue<Task<GameResult?>> Results { get; } = [];

    public Task<MetaResponse>? Snapshot { get; set; }

    public Task<MetaResponse>? Bonus { get; set; }

    public List<string> Calls { get; } = [];

    public override string PlayerId => RehearsedResult.PlayerId;

    public override TharnCatalog Catalog => result.Catalog;

    public override TharnPlayerSnapshot LatestPlayerSnapshot => result.After;

    public override DateTimeOffset MetaServerTime => RehearsedResult.Now;

    public override Task<GameResult?> GetMatchResultAsync(string gameId) => Answer("get");

    public override Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic) => Answer("save " + statistic.GameId);

    public override Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer) => Snapshot ?? base.GetPlayerSnapshot(reloadFromServer);

    public override Task<MetaResponse> Send(ICommand command)
    {
        Calls.Add(command is MarkPremiumPurchaseForGameCommand mark
            ? "premium " + mark.GameId
            : "bonus " + ((ReceiveBattleResultVideoAdBonus)command).Placement);
        return Bonus ?? Task.FromResult(new MetaResponse(result.After));
    }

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

    public void Initialize(string playerId)
    {
    }

    public IVideoAdInstance Show(string placement)
    {
        Calls.Add("show");
        return Current = new VideoAdInstance(placement) { State = VideoAdShowState.InProgress };
    }

    public void DisposeAd(IVideoAdInstance ad) => Calls.Add("dispose");

    public void SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step) => Calls.Add($"{stepNumber} {step}");
}
