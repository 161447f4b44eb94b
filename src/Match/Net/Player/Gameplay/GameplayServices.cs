using Engine;
using Tharn.Net.Prediction;

namespace Tharn.Net.Gameplay;

/// <summary>What a client's gameplay is built on. Whatever is not set does nothing, as for bots.</summary>
/// <param name="DeviceId">Keeps others out of the player's seat.</param>
public sealed record GameplayServices(IPeerFactory PeerFactory, ITime Time, IReplicatorFactory ReplicatorFactory, string DeviceId)
{
    public IDebugWrapper DebugWrapper { get; init; } = new FakeDebugWrapper();

    public IPhysicsStateSetter PhysicsStateSetter { get; init; } = new FakePhysicsStateSetter();

    public ITechnicalStatistics Statistics { get; init; } = new NoTechnicalStatistics();

    public IGameplayAnalytics? Analytics { get; init; }

    /// <summary>Needed for matches without any server.</summary>
    public IGameInstanceFactory? GameInstanceFactory { get; init; }

    public ITutorialFlags? Tutorial { get; init; }

    /// <summary>Another network model than one with a thread of its own, for tests.</summary>
    public Func<IPeer, GameInfo, INetworkModel> CreateNetworkModel { get; init; } = (peer, info) => new NetworkModel(peer, info);
}
