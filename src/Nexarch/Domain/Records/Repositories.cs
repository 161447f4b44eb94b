using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;

namespace Nexarch.Persistence;

/// <summary>Stores players. Every call is about the player of the given unit of work.</summary>
public interface IPlayerDataRepository
{
    /// <summary>Nothing for a player who was never stored.</summary>
    Option<PlayerDataForRestore> Load(IUnitOfWork uow);

    /// <summary>
    /// Stores the data as one transaction with the unit's id. Throws <see cref="OptimisticLockException"/> if the player's stored
    /// version is no longer the one that the data stands on.
    /// </summary>
    ISaveDataResult Save(IUnitOfWork uow, IDataToSave data);

    Option<Transaction> FindTransaction(IUnitOfWork uow, TransactionId txId);

    IReadOnlyCollection<Transaction> FindTransactions(IUnitOfWork uow, PlayerDataVersion from, PlayerDataVersion to);

    void ProtectPersonalData(IUnitOfWork uow, PlayerSnapshot protectedPlayer);

    void ReplacePlayerData(IUnitOfWork uow, PlayerSnapshot newPlayer);

    /// <summary>Counts one more game that the player was matched for, and returns how many there are.</summary>
    int TrackMatchedGame(IUnitOfWork uow);
}

/// <summary>Looks up whether an operation has already been stored.</summary>
public static class PlayerDataRepositoryCompanion
{
    public static Option<Transaction> FindAttachedTransaction(this IPlayerDataRepository repository, IUnitOfWork uow) =>
        repository.FindTransaction(uow, uow.TransactionId);
}

/// <summary>Stores purchases and refunds, each only once.</summary>
public interface IPlayerPurchaseRepository
{
    /// <summary>False if the purchase is stored already; <see cref="LoadPurchaseTransaction"/> then gives its transaction.</summary>
    bool TrySavePurchase(IUnitOfWork uow, IPurchase purchase, TransactionId transactionId);

    TransactionId LoadPurchaseTransaction(IUnitOfWork uow, PurchaseId purchaseId);

    /// <summary>False if the refund is stored already; <see cref="LoadRefundTransaction"/> then gives its transaction.</summary>
    bool TrySaveRefund(IUnitOfWork uow, IRefund refund, TransactionId transactionId);

    TransactionId LoadRefundTransaction(IUnitOfWork uow, PurchaseId purchaseId);

    RefundingPurchase GetPlayerPurchase(IUnitOfWork uow, PurchaseId purchaseId);
}

/// <summary>Finds what games brought their players.</summary>
public interface IPlayerGameResultsRepository
{
    Option<StoredPlayerGameResult> LoadPlayerGameResult(IUnitOfWork uow, GameId gameId);
}

/// <summary>Keeps the times at which background tasks of players are due.</summary>
public interface IPlayerTasksRepository
{
    Task Schedule(IUnitOfWork uow, PlayerId playerId, TaskId taskId, DateTime executeAt);
}

/// <summary>Stores the catalog.</summary>
public interface ICatalogRepository
{
    ICatalog GetLatest();
}
