using System.Numerics;
using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common.WorldState;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows the patches that mines leave and that hurt for a while. Each effect ends by itself.</summary>
public sealed class TemporaryDamageZoneUpdater(IFxEngine fxEngine, IMineFxProvider fxProvider)
    : IUpdateImplementer<TemporaryDamageZoneUpdater.DamageZoneInstance>, IDisposable
{
    private const int MostOwners = 16;

    private readonly CollectionUpdater<DamageZoneInstance> _zoneUpdater = new(MostOwners);
    private readonly Spares<DamageZoneInstance> _spares = new(MostOwners, static () => new DamageZoneInstance());
    private GameState _state = null!;
    private TickGate _ticks;

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void PostUpdate(GameState gameState)
    {
        _state = gameState;
        if (!_ticks.Pass(gameState.Time)) return;
        _zoneUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _zoneUpdater.Dispose(this);

    ITable IUpdateImplementer<DamageZoneInstance>.GetTable() => _state.WorldState.DamageZoneList;

    CreationResult<DamageZoneInstance> IUpdateImplementer<DamageZoneInstance>.Factory(uint entityId, int entityIndex)
    {
        var view = _spares.Take();
        view.Begin(fxProvider.GetDamageZoneFx(CreatureContent.TharnDbIdOf(_state, entityId)));
        return view;
    }

    void IUpdateImplementer<DamageZoneInstance>.Update(uint entityId, int entityIndex, DamageZoneInstance view) =>
        view.SyncWithServer(fxEngine, _state.WorldState.DamageZoneList.ListAt(entityIndex));

    void IUpdateImplementer<DamageZoneInstance>.Dispose(uint entityId, DamageZoneInstance view) => _spares.Return(view);

    bool IUpdateImplementer<DamageZoneInstance>.HasEntityWithId(uint entityId, int entityIndex) => true;

    /// <summary>The patches of one creature: new ones come at the end of its list.</summary>
    public sealed class DamageZoneInstance
    {
        private int _fxId;
        private int _aliveZones;

        public void Begin(int fxId) => (_fxId, _aliveZones) = (fxId, 0);

        public void SyncWithServer(IFxEngine engine, ComponentList<TemporaryDamageZone> zones)
        {
            if (_fxId == -1) return;
            _aliveZones = Math.Min(_aliveZones, zones.Count);
            for (; _aliveZones < zones.Count; _aliveZones++) engine.SpawnEffect(_fxId, zones.CmpAt(_aliveZones).Position, Vector3.Zero);
        }
    }
}
