/*
 * Shows one PterodactylsFxBehaviour for a strike listed in the SwarmTransform table. Update first
 * stores the state, the world and the client, because the callbacks that CollectionUpdater uses
 * read them from these fields. Factory borrows and starts a strike, the Update callback advances
 * it, and the Dispose callback stops it and returns it to the pool.
 */
using System.Numerics;
using Client.View;
using Common.ECS;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>Shows the strikes from the air that run just now.</summary>
public sealed class PterodactylsFxView(IFxProvider fxProvider, IFxPool pool) : IUpdateImplementer<PterodactylsFxBehaviour>, IDisposable
{
    private readonly CollectionUpdater<PterodactylsFxBehaviour> _updater = new(16);
    private GameState _gs = null!;
    private ITharnWorld _world = null!;
    private uint _clientId;

    /// <summary>
    /// Server ticks turned into seconds. Spawn and UpdateFx must both get this clock, since the
    /// strike works with the difference.
    /// </summary>
    private float Now => _gs.ServerTime * GameState.TickDurationSec;

    public void Update(GameState gs, ITharnWorld world, uint clientId)
    {
        (_gs, _world, _clientId) = (gs, world, clientId);
        _updater.ProcessUpdate(this);
    }

    public void Dispose() => _updater.Dispose(this);

    ITable IUpdateImplementer<PterodactylsFxBehaviour>.GetTable() => _gs.WorldState.SwarmTransform;

    bool IUpdateImplementer<PterodactylsFxBehaviour>.HasEntityWithId(uint entityId, int entityIndex) => true;

    CreationResult<PterodactylsFxBehaviour> IUpdateImplementer<PterodactylsFxBehaviour>.Factory(uint entityId, int entityIndex)
    {
        var world = _gs.WorldState;
        // The row's id is also the id of its ability. All the ways out come before the pool is
        // asked, so a refused strike leaves nothing to return.
        if (world.Ability[entityId] is not { } ability || _gs.RuleBook.AbilityRules[ability.RulesId] is not { } rules)
            return CreationResult<PterodactylsFxBehaviour>.None;
        var fx = fxProvider.GetAbilityFx(CreatureContent.TharnDbIdOf(_gs, ability.AvatarId))?.Find(AbilityStage.FirstStage,
            AbilityType.Pterodactyls);
        if (fxProvider.Find<PterodactylsFxBehaviour>(fx?.Prefab) is not { } prefab) return CreationResult<PterodactylsFxBehaviour>.None;
        var strike = pool.Get(prefab);
        strike.SceneObject.Active = true;
        strike.Init(pool);
        // The swarm knows only a flat course, whose Y becomes the world's Z. The height is the
        // caster's at this moment, or 0 without a transform, and stays so for the whole strike.
        var (swarm, height) = (world.SwarmTransform.CmpAt(entityIndex), world.CTransform[ability.AvatarId]?.Position.Y ?? 0);
        strike.Spawn(
            world.TeamRef[_clientId]?.TeamId == world.TeamRef[ability.AvatarId]?.TeamId,
            new Vector3(swarm.From.X, height, swarm.From.Y), new Vector3(swarm.To.X, height, swarm.To.Y),
            rules.FirstStageChargeTicks * GameState.TickDurationSec, rules.FirstStageTicks * GameState.TickDurationSec, Now);
        return strike;
    }

    void IUpdateImplementer<PterodactylsFxBehaviour>.Update(uint entityId, int entityIndex, PterodactylsFxBehaviour view) =>
        view.UpdateFx(Now, _world);

    void IUpdateImplementer<PterodactylsFxBehaviour>.Dispose(uint entityId, PterodactylsFxBehaviour view)
    {
        // Stop comes first: the rays, bombs and explosions are borrowed separately and would not
        // go back with the strike itself.
        view.Stop();
        pool.Return(view);
    }
}
