using System.Runtime.CompilerServices;
using Engine;
using Nexarch.Common;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Session.Models;

// What the client asks the backend. Every answer arrives on the main thread.

public sealed partial class MetaModel
{
    /// <summary>Whoever has waited longer for an answer has been told that there is no link, and expects none.</summary>
    private static readonly TimeSpan LostAnswerTimeout = TimeSpan.FromSeconds(15);

    /// <summary>
    /// Seconds. Whoever has left a match at its beginning waits for all of it; and a match server keeps its results while the backend is
    /// away, or until somebody starts it again if it has died meanwhile.
    /// </summary>
    private const double ResultPatience = 1200;

    private IMetaContext Context => Services.Context;

    public async Task<MetaResponse> Send(ICommand command)
    {
        // Only an order gets lost. What the client wants to know, such as the end of a match, it asks again by itself.
        if (Execute is not ConnectedMetaState) Execute.IsValidSinceLastRequest = false;
        var answer = await Respond(async () =>
        {
            var result = await ExecuteOnce(command);
            await TakePlayer(result.Player);
            return new MetaResponse(LatestPlayerSnapshot) { Events = result.Events, Transaction = result.Transaction };
        });
        // Whatever has come of it is the player's all the same. After a new sign-in he is loaded anyway.
        if (answer.IsLost && Execute is ConnectedMetaState) _ = GetPlayerSnapshot(reloadFromServer: true);
        return answer;
    }

    public Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer) => Respond(async () =>
    {
        await TakePlayer(await Context.GetPlayerSnapshot(reloadFromServer));
        return new MetaResponse(LatestPlayerSnapshot);
    });

    public Task<MetaResponse> GetNews(string locale) => Respond(async () =>
    {
        News = await Context.GetNewsTask(locale);
        return new MetaResponse(LatestPlayerSnapshot);
    });

    public Task<MetaResponse> HandleReceipt(string receipt) => Respond(async () =>
    {
        // Asked again after a lost answer, it is as new as it was the first time, unless an older database has come back since.
        if (!_openReceipts.TryGetValue(receipt, out var known) || known?.Value > _version?.Value) _openReceipts[receipt] = known = _version;
        var result = await Context.HandleReceiptAsync(receipt);
        _openReceipts.Remove(receipt);
        await TakePlayer(result.Player);
        var isNew = result.Purchases.Any(purchase => known is null || purchase.Transaction.VersionBeforeExecution >= known);
        return new MetaResponse(LatestPlayerSnapshot) { PurchaseTransactions = isNew ? result.Purchases : [] };
    });

    public async Task<GameResult?> GetMatchResultAsync(string gameId)
    {
        var result = await GetResult(() => Context.GetMatchResultAsync(gameId));
        if (result is not null) Forget(gameId);
        else Await(gameId);
        return result;
    }

    public Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic)
    {
        Log.Info($"[MetaModel] Report gameplay statistic. GameId:{statistic.GameId}");
        return GetResult(() => Context.SaveGameResult(statistic.GameId, statistic.Participants, statistic.Statistics!));
    }

    public Task<IFindGameResult> FindGameAsync(TimeSpan waitTime, string mapPreference) =>
        Remember(Context.FindGame(waitTime, Services.LobbyId, Services.ServerPings, mapPreference));

    public Task<IFindGameResult> FindSquadGameAsync(TimeSpan waitTime, string ticketId) =>
        Remember(Context.FindSquadGame(waitTime, ticketId, Services.ServerPings));

    public Task StopFindingGameAsync() => Context.CancelFindGame();

    public IAsyncResult<TharnCatalog> GetNewestCatalog()
    {
        var result = new AsyncResult<TharnCatalog>();
        _ = Get();
        return result;

        async Task Get()
        {
            try
            {
                result.Result = await TakeCatalog(await Context.GetCatalogTask());
                result.AsyncResultType = AsyncResultType.Complete;
            }
            catch (Exception exception)
            {
                (result.Exception, result.AsyncResultType) = (exception, AsyncResultType.Error);
            }
        }
    }

    public Task<MetaSquadResponse> CreateAndJoinSquad() => Enter(() => Context.CreateAndJoinSquad(Services.LobbyId));

    public Task<MetaSquadResponse> JoinSquad(string squadId) => Enter(() => Context.JoinSquad(squadId, Services.LobbyId));

    public Task<MetaSquadResponse> GetSquad(string squadId) => Enter(() => Context.GetSquad(squadId));

    public Task<MetaSquadResponse> LeaveSquad() => InSquad(async squad =>
    {
        await squad.LeaveAsync();
        Squad = null;
        return new MetaSquadResponse();
    });

    public Task<MetaSquadResponse> UpdateSquad() => InSquad(async squad => new MetaSquadResponse { Events = await squad.ServiceAsync() });

    public Task<MetaSquadResponse> CreateMatchmakingTicket() =>
        InSquad(async squad => new MetaSquadResponse { TicketId = (await squad.CreateMatchmakingTicketAsync()).Value });

    /// <summary>Nobody else tells a player who is back in the lobby what his last matches have brought.</summary>
    internal void AskForOpenMatches()
    {
        foreach (var (id, until) in _openMatches)
        {
            if (Services.Time.UnscaledTime < until) _ = GetMatchResultAsync(id);
            else Forget(id);
        }
    }

    private void Await(string match) => _openMatches.TryAdd(match, Services.Time.UnscaledTime + ResultPatience);

    private void Forget(string match)
    {
        _openMatches.Remove(match);
        if (Services.Account() is { } account && account.OpenMatch == match) account.OpenMatch = "";
    }

    private async Task<IFindGameResult> Remember(Task<IFindGameResult> search)
    {
        var result = await search;
        if (result is ServerGameFoundResult found && Services.Account() is { } account) account.OpenMatch = found.GameId.Value;
        return result;
    }

    /// <summary>
    /// When the link is lost before the answer, nobody knows whether the command has arrived: so it is sent again as the same one.
    /// </summary>
    private async Task<SandboxCommandExecutionResult> ExecuteOnce(ICommand command)
    {
        var (id, owner, signedIn, link) = (TransactionId.Generate(), _owner, _signedIn.Task, Execute);
        try
        {
            return await Context.Execute(command, id);
        }
        catch (NexarchException exception) when (exception is not TharnException && IsLost(link))
        {
            await signedIn.WaitAsync(LostAnswerTimeout);
            if (owner != _owner) throw;
        }

        return await Context.Execute(command, id);
    }

    /// <summary>On a busy machine the loss may be heard only once there is another link.</summary>
    /// <param name="link">The state of when it was there.</param>
    private bool IsLost(MetaModelStateBase link) => !Context.IsConnected || Execute != link;

    private Task<MetaSquadResponse> Enter(Func<Task<SquadSandbox>> enter) => RespondToSquad(async () =>
    {
        Squad = await enter();
        return new MetaSquadResponse();
    });

    private Task<MetaSquadResponse> InSquad(Func<SquadSandbox, Task<MetaSquadResponse>> ask) =>
        RespondToSquad(() => ask(Squad ?? throw new InvalidOperationException("The player is in no squad.")));

    private Task<MetaResponse> Respond(Func<Task<MetaResponse>> ask, [CallerMemberName] string name = "") =>
        Guard(ask, name, exception => new MetaResponse(LatestPlayerSnapshot)
        {
            IsSuccess = false,
            IsLost = exception is not (ServerException or TharnException or PurchaseVerificationException or NoLinkException),
            ErrorMessage = exception switch
            {
                TharnException or PurchaseVerificationException => exception.Message,
                TimeoutException => MetaResponse.Timeout,
                _ => null,
            },
        });

    private Task<MetaSquadResponse> RespondToSquad(Func<Task<MetaSquadResponse>> ask, [CallerMemberName] string name = "")
    {
        var link = Execute;
        return Guard(ask, name, exception => new MetaSquadResponse
        {
            IsLost = IsLost(link),
            ErrorType = exception switch
            {
                SquadCreationOnCooldownException => MetaSquadErrors.SquadCreationOnCooldown,
                SquadNotExistException => MetaSquadErrors.SquadNotExist,
                SquadLobbyIdMismatchException => MetaSquadErrors.SquadLobbyIdMismatch,
                SquadIsFullException => MetaSquadErrors.SquadIsFull,
                PlayerIsNotSquadMemberException => MetaSquadErrors.PlayerIsNotSquadMember,
                InvalidSquadVersionException => MetaSquadErrors.InvalidSquadVersion,
                _ => MetaSquadErrors.UnknownError,
            },
        });
    }

    private Task<GameResult?> GetResult(Func<Task<GameResult>> ask, [CallerMemberName] string name = "") => Guard<GameResult?>(
        async () =>
        {
            var result = await ask();
            _ = GetPlayerSnapshot(false);
            return result;
        },
        name,
        static _ => null);

    /// <summary>No failure passes: without a link nothing is asked, and what the rules refuse is no error of the program.</summary>
    private async Task<T> Guard<T>(Func<Task<T>> ask, string name, Func<Exception, T> fail)
    {
        if (Execute is not ConnectedMetaState) return fail(new NoLinkException());
        try
        {
            return await ask();
        }
        catch (Exception exception)
        {
            Log.Info($"[MetaModel] {name} failed: {exception.Message}");
            return fail(exception);
        }
    }

    /// <summary>Nothing was asked.</summary>
    private sealed class NoLinkException() : InvalidOperationException("There is no link to the backend.");
}
