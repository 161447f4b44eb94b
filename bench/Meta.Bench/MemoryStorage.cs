/*
 * Answers the storage calls of the player engine without storing anything. A save only raises a
 * version number, and lookups of transactions and game results find nothing. The remaining
 * operations throw, so a command that needs one of them stops there instead of going on with a
 * made-up answer.
 */
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Sandbox;

namespace Tharn.Meta.Bench;

/// <summary>Keeps players in memory, so that only the rules take time.</summary>
internal sealed class MemoryStorage : IPlayerDataRepository, IPlayerGameResultsRepository, IPlayerPurchaseRepository
{
    /// <summary>
    /// The number of saves so far, for this instance and not by player: uow is never read. At 0
    /// Load reports that there is no player yet; after the first save it throws, because there is
    /// no data to give back.
    /// </summary>
    private int _version;

    /// <summary>
    /// The data itself is dropped. The number rises before it is handed out, so the first save
    /// returns version 1.
    /// </summary>
    public ISaveDataResult Save(IUnitOfWork uow, IDataToSave data) => new PlayerDataVersionIncreased(new PlayerDataVersion(++_version));

    /// <summary>The engine keeps a player itself as long as nothing fails.</summary>
    public Option<PlayerDataForRestore> Load(IUnitOfWork uow) => _version == 0
        ? default
        : throw new InvalidOperationException("A command failed, and the player is lost.");

    /// <summary>
    /// Always empty, so no transaction ever appears to have been carried out before.
    /// </summary>
    public Option<Transaction> FindTransaction(IUnitOfWork uow, TransactionId txId) => default;

    public Option<StoredPlayerGameResult> LoadPlayerGameResult(IUnitOfWork uow, GameId gameId) => default;

    public IReadOnlyCollection<Transaction> FindTransactions(IUnitOfWork uow, PlayerDataVersion from, PlayerDataVersion to) => [];

    public void ProtectPersonalData(IUnitOfWork uow, Nexarch.Domain.Model.Players.PlayerSnapshot protectedPlayer) =>
        throw new NotSupportedException();

    public void ReplacePlayerData(IUnitOfWork uow, Nexarch.Domain.Model.Players.PlayerSnapshot newPlayer) =>
        throw new NotSupportedException();

    public int TrackMatchedGame(IUnitOfWork uow) => throw new NotSupportedException();

    public bool TrySavePurchase(IUnitOfWork uow, IPurchase purchase, TransactionId transactionId) => throw new NotSupportedException();

    public TransactionId LoadPurchaseTransaction(IUnitOfWork uow, PurchaseId purchaseId) => throw new NotSupportedException();

    public bool TrySaveRefund(IUnitOfWork uow, IRefund refund, TransactionId transactionId) => throw new NotSupportedException();

    public TransactionId LoadRefundTransaction(IUnitOfWork uow, PurchaseId purchaseId) => throw new NotSupportedException();

    public RefundingPurchase GetPlayerPurchase(IUnitOfWork uow, PurchaseId purchaseId) => throw new NotSupportedException();
}
