using System.Numerics;
using Client.View.Updating;
using Common.ECS;
using Engine;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>Shows the strikes from the air that run just now.</summary>
public sealed class PterodactylsFxView : IUpdateImplementer<PterodactylsFxBehaviour>, IDisposable
{
    private readonly IFxProvider _fxProvider;
    private readonly CollectionUpdater<PterodactylsFxBehaviour> _updater = new(10);
    private readonly FxPool<PterodactylsFxBehaviour> _fxPool = new("Pterodactyls");
    private readonly TimedDisposeFxPool<TimedDisposeFxBehavior> _lasersPool;
    private readonly TimedDisposeFxPool<TimedDisposeFxBehavior> _bombsPool;
    private readonly TimedDisposeFxPool<TimedDisposeFxBehavior> _explosionsPool;
    private GameState _gs = null!;
    private ITharnWorld _world = null!;
    private uint _clientId;

    public PterodactylsFxView(IFxProvider fxProvider, ITime time)
    {
        _fxProvider = fxProvider;
        _lasersPool = new TimedDisposeFxPool<TimedDisposeFxBehavior>(time, "PterodactylLasersPool");
        _bombsPool = new TimedDisposeFxPool<TimedDisposeFxBehavior>(time, "PterodactylBombsPool");
        _explosionsPool = new TimedDisposeFxPool<TimedDisposeFxBehavior>(time, "PterodactylExplosionsPool");
    }

    private float Now => _gs.ServerTime * GameState.TickDurationSec;

    public void Update(GameState gs, ITharnWorld world, uint clientId)
    {
        (_gs, _world, _clientId) = (gs, world, clientId);
        _updater.ProcessUpdate(this);
    }

    public void Dispose()
    {
        _updater.Dispose(this);
        _fxPool.Dispose();
        _bombsPool.Dispose();
        _lasersPool.Dispose();
        _explosionsPool.Dispose();
    }

    ITable IUpdateImplementer<PterodactylsFxBehaviour>.GetTable() => _gs.WorldState.SwarmTransform;

    bool IUpdateImplementer<PterodactylsFxBehaviour>.HasEntityWithId(uint entityId, int entityIndex) => true;

    CreationResult<PterodactylsFxBehaviour> IUpdateImplementer<PterodactylsFxBehaviour>.Factory(uint entityId, int entityIndex)
    {
        var world = _gs.WorldState;
        if (world.Ability[entityId] is not { } ability || _gs.RuleBook.AbilityRules[ability.RulesId] is not { } rules) return CreationResult<PterodactylsFxBehaviour>.None;
        var fx = _fxProvider.GetAbilityFx(CreatureContent.TharnDbIdOf(_gs, ability.AvatarId))?.Find(AbilityStage.FirstStage, AbilityType.Pterodactyls);
        if (_fxProvider.Find<PterodactylsFxBehaviour>(fx?.Prefab) is not { } prefab) return CreationResult<PterodactylsFxBehaviour>.None;
        var strike = _fxPool.Get(prefab);
        strike.SceneObject.Active = true;
        strike.Init(_lasersPool, _bombsPool, _explosionsPool);
        var (swarm, height) = (world.SwarmTransform.CmpAt(entityIndex), world.CTransform[ability.AvatarId]?.Position.Y ?? 0);
        strike.Spawn(
            world.TeamRef[_clientId]?.TeamId == world.TeamRef[ability.AvatarId]?.TeamId,
            new Vector3(swarm.From.X, height, swarm.From.Y), new Vector3(swarm.To.X, height, swarm.To.Y),
            rules.FirstStageChargeTicks * GameState.TickDurationSec, rules.FirstStageTicks * GameState.TickDurationSec, Now);
        return strike;
    }

    void IUpdateImplementer<PterodactylsFxBehaviour>.Update(uint entityId, int entityIndex, PterodactylsFxBehaviour view) => view.UpdateFx(Now, _world);

    void IUpdateImplementer<PterodactylsFxBehaviour>.Dispose(uint entityId, PterodactylsFxBehaviour view)
    {
        view.Stop();
        _fxPool.Return(view);
    }
}
