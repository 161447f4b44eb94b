using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows that a wounded creature is being healed, at most once a second.</summary>
public sealed class HealFxView(IFxProvider fxProvider, ITharnBodyView tharnBodyView, IFxPool pool)
    : IUpdateImplementer<HealFxView.HealFxData>, IDisposable
{
    private const int MostHealed = 32;

    private readonly CollectionUpdater<HealFxData> _collectionUpdater = new(MostHealed);
    private readonly Spares<HealFxData> _spares = new(MostHealed, static () => new HealFxData());
    private GameState _gs = null!;
    private IFxSpawnPlaceCollection _fxSpawns = null!;
    private uint _clientId;
    private int _lastTick;

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void Update(GameState gs, uint clientId, IFxSpawnPlaceCollection fxSpawns)
    {
        if (gs.Time == _lastTick) return;
        (_gs, _clientId, _fxSpawns, _lastTick) = (gs, clientId, fxSpawns, gs.Time);
        _collectionUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _collectionUpdater.Dispose(this);

    ITable IUpdateImplementer<HealFxData>.GetTable() => _gs.WorldState.IncomingHealingHistory;

    bool IUpdateImplementer<HealFxData>.HasEntityWithId(uint entityId, int entityIndex) => true;

    CreationResult<HealFxData> IUpdateImplementer<HealFxData>.Factory(uint entityId, int entityIndex) => _spares.Take();

    void IUpdateImplementer<HealFxData>.Update(uint entityId, int entityIndex, HealFxData view)
    {
        var world = _gs.WorldState;
        if (!tharnBodyView.FindBody(entityId).IsAlive || world.Avatar[entityId] is not { TharnInited: true }) return;
        // Heals go to the carapace where there is one; the health below it never counts as wounded.
        if ((world.Carapace[entityId] ?? world.Health[entityId]) is not { } health || health.CurrentHealth >= health.MaxHealth) return;
        if (AvatarHelpers.AreTeamsDifferent(_gs, _clientId, entityId) && !AvatarHelpers.IsVisible(_gs, _clientId, entityId)) return;
        var isHealed = false;
        foreach (var heal in world.IncomingHealingHistory.ListAt(entityIndex)) isHealed |= heal.Amount > 0;
        if (isHealed) Show(entityId, view);
    }

    void IUpdateImplementer<HealFxData>.Dispose(uint entityId, HealFxData view)
    {
        view.Flashes = default;
        _spares.Return(view);
    }

    private void Show(uint entityId, HealFxData view)
    {
        if (_fxSpawns.TryGet(entityId, out var place) != SpawnPlaceState.Ready)
        {
            Log.Error("You have to set spawn place in FxDb");
            return;
        }

        if (fxProvider.GetEffectFx(CreatureContent.TharnDbIdOf(_gs, entityId)) is not { } settings) return;
        if (!view.Flashes.Pass(_gs.Time, GameState.Hz)) return;
        if (fxProvider.Find<EffectFxBehavior>(settings.EffectApplicationFx.HealPrefab) is not { } prefab) return;
        var effect = pool.Get(prefab);
        effect.Spawn(place!, "");
        pool.DeferredReturn(effect);
    }

    public sealed class HealFxData
    {
        public TickGate Flashes;
    }
}
