/*
 * Spawns an effect for each new temporary damage zone in the match state. PostUpdate stores the
 * state and lets the collection updater call back into this class, which supplies the table, one
 * view per entity and that entity's list of zones. Each view remembers how many zones of its list
 * were handled and spawns effects only for those beyond that.
 */
using System.Numerics;
using Client.View.Updating;
using Common.ECS;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows the patches that mines leave and that hurt for a while. Each effect ends by itself.</summary>
public sealed class TemporaryDamageZoneUpdater(IFxEngine fxEngine, IMineFxProvider fxProvider)
    : IUpdateImplementer<TemporaryDamageZoneUpdater.DamageZoneInstance>, IDisposable
{
    private readonly CollectionUpdater<DamageZoneInstance> _zoneUpdater = new(10);
    private GameState _state = null!;
    private int _lastProcessedTick;

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void PostUpdate(GameState gameState)
    {
        // Stored before ProcessUpdate, because the callbacks below read the table and the lists
        // from it.
        _state = gameState;
        if (_lastProcessedTick >= gameState.Time) return;
        _zoneUpdater.ProcessUpdate(this);
        _lastProcessedTick = gameState.Time;
    }

    public void Dispose() => _zoneUpdater.Dispose(this);

    ITable IUpdateImplementer<DamageZoneInstance>.GetTable() => _state.WorldState.DamageZoneList;

    CreationResult<DamageZoneInstance> IUpdateImplementer<DamageZoneInstance>.Factory(uint entityId, int entityIndex) =>
        new DamageZoneInstance(fxProvider.GetDamageZoneFx(CreatureContent.TharnDbIdOf(_state, entityId)));

    void IUpdateImplementer<DamageZoneInstance>.Update(uint entityId, int entityIndex, DamageZoneInstance view) =>
        view.SyncWithServer(fxEngine, _state.WorldState.DamageZoneList.ListAt(entityIndex));

    void IUpdateImplementer<DamageZoneInstance>.Dispose(uint entityId, DamageZoneInstance view)
    {
    }

    bool IUpdateImplementer<DamageZoneInstance>.HasEntityWithId(uint entityId, int entityIndex) => true;

    /// <summary>The patches of one creature: new ones come at the end of its list.</summary>
    public sealed class DamageZoneInstance(int fxId)
    {
        private int _aliveZones;

        public void SyncWithServer(IFxEngine engine, ComponentList<TemporaryDamageZone> zones)
        {
            // An effect id of -1 means that there is nothing to show for this creature.
            if (fxId == -1) return;
            // Follows a list that got shorter, so that later additions count as new: after 3
            // handled zones, a list of 1 lowers the count to 1, and growth to 2 spawns index 1.
            _aliveZones = Math.Min(_aliveZones, zones.Count);
            for (; _aliveZones < zones.Count; _aliveZones++) engine.SpawnEffect(fxId, zones.CmpAt(_aliveZones).Position, Vector3.Zero);
        }
    }
}
