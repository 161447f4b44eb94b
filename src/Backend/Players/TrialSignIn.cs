using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Protocol;
using Nexarch.Sandbox;

namespace Backend.Players;

/// <summary>
/// Signs in somebody who is stored nowhere. Otherwise the first players would wait until the catalog is parsed and the rules are compiled.
/// </summary>
internal sealed class TrialSignIn(BackendSettings settings, SqlStorage storage, OperationThreads threads)
{
    /// <summary>Fails if players could not play with the catalog, which nobody else needs to have yet.</summary>
    public Task Run(ICatalog catalog)
    {
        var engine = new Engine(
            new UnitOfWorkFactory(SystemTimeFactory.Instance),
            new Nowhere(),
            storage.GameResults,
            storage.Purchases,
            new Only(catalog),
            new DummyAnalyticsService(),
            new CompositeNotificationService(new Dictionary<PushTokenType, IPushNotificationService>()),
            isTestEnvironment: false).SetSlowOperation(TimeSpan.MaxValue);
        settings.Game.AddTo(engine);
        return threads.Run(() => engine.GetOrCreatePlayer(
            new PlayerState(new PlayerSession(new PlayerId("rehearsal"))),
            OperationSource.ClientApi,
            RequestId.Generate(),
            TransactionId.Generate(),
            ReadonlyBundle.Empty,
            ProfileAttributes.Empty,
            isAuthServiceRequest: true));
    }

    private sealed class Only(ICatalog catalog) : ICatalogRepository
    {
        public ICatalog GetLatest() => catalog;
    }

    private sealed class Nowhere : IPlayerDataRepository
    {
        public Option<PlayerDataForRestore> Load(IUnitOfWork uow) => default;

        public ISaveDataResult Save(IUnitOfWork uow, IDataToSave data) => PlayerDataSavedSuccessfully.Instance;

        public Option<Transaction> FindTransaction(IUnitOfWork uow, TransactionId txId) => default;

        public IReadOnlyCollection<Transaction> FindTransactions(IUnitOfWork uow, PlayerDataVersion from, PlayerDataVersion to) => [];

        public void ProtectPersonalData(IUnitOfWork uow, PlayerSnapshot protectedPlayer)
        {
        }

        public void ReplacePlayerData(IUnitOfWork uow, PlayerSnapshot newPlayer)
        {
        }

        public int TrackMatchedGame(IUnitOfWork uow) => 0;
    }
}
