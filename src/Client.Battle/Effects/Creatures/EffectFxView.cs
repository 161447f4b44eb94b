using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows the status effects on creatures: one lasting effect for each kind, and a flash when one sets in.</summary>
public sealed class EffectFxView(IFxProvider fxProvider, ITharnBodyView tharnBodyView, IFxPool pool)
    : IUpdateImplementer<EffectFxView.EffectFxData>, IDisposable
{
    private const int MostAffected = 32;

    private readonly CollectionUpdater<EffectFxData> _collectionUpdater = new(MostAffected);
    private readonly Spares<EffectFxData> _spares = new(MostAffected, () => new EffectFxData(fxProvider, pool));
    private GameState _gs = null!;
    private IFxSpawnPlaceCollection _fxSpawns = null!;
    private uint _clientId;
    private int _lastTick;

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void Update(GameState gs, IFxSpawnPlaceCollection fxSpawns, uint clientId)
    {
        if (gs.Time == _lastTick) return;
        (_gs, _fxSpawns, _clientId, _lastTick) = (gs, fxSpawns, clientId, gs.Time);
        _collectionUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _collectionUpdater.Dispose(this);

    ITable IUpdateImplementer<EffectFxData>.GetTable() => _gs.WorldState.EffectList;

    bool IUpdateImplementer<EffectFxData>.HasEntityWithId(uint entityId, int entityIndex) => true;

    CreationResult<EffectFxData> IUpdateImplementer<EffectFxData>.Factory(uint entityId, int entityIndex) => _spares.Take();

    void IUpdateImplementer<EffectFxData>.Update(uint entityId, int entityIndex, EffectFxData view)
    {
        if (!tharnBodyView.FindBody(entityId).IsAlive) return;
        var tharnId = CreatureContent.TharnDbIdOf(_gs, entityId);
        var isVisible = AvatarHelpers.IsVisibleByEnemy(_gs, _clientId, entityId);
        foreach (var effect in _gs.WorldState.EffectList.ListAt(entityIndex))
        {
            _fxSpawns.TryGet(entityId, out var place);
            view.Add(effect.Type, tharnId, _gs.Time, place, isVisible);
        }

        view.ClearOutdated(_gs.Time);
    }

    void IUpdateImplementer<EffectFxData>.Dispose(uint entityId, EffectFxData view)
    {
        view.Clear();
        _spares.Return(view);
    }

    /// <summary>The effects on one creature.</summary>
    public sealed class EffectFxData(IFxProvider fxProvider, IFxPool pool)
    {
        private const int ApplicationFxDelayTicks = GameState.Hz;

        /// <summary>By effect type.</summary>
        private readonly FxInfo[] _map = new FxInfo[EffectUtils.EffectTypeCount];
        private TickGate _positiveFlashes;
        private TickGate _negativeFlashes;

        public void Add(EffectType type, int tharnId, int tick, IFxSpawnPlace? place, bool isVisible)
        {
            ref var info = ref _map[(int)type];
            if (!info.IsSeen) info = new FxInfo { IsSeen = true, Fx = CreateEffect(type, tharnId, tick, place, isVisible) };
            info.Fx?.SetVisibility(isVisible);
            info.LastSeenTick = tick;
        }

        public void Clear()
        {
            ClearOutdated(int.MaxValue);
            _positiveFlashes = _negativeFlashes = default;
        }

        public void ClearOutdated(int tick)
        {
            foreach (ref var info in _map.AsSpan())
            {
                if (!info.IsSeen || info.LastSeenTick == tick) continue;
                if (info.Fx is { } fx) pool.Return(fx);
                info = default;
            }
        }

        private EffectFxBehavior? CreateEffect(EffectType type, int tharnId, int tick, IFxSpawnPlace? place, bool isVisible)
        {
            if (place is null)
            {
                Log.Error("You have to set spawn place in FxDb");
                return null;
            }

            if (fxProvider.GetEffectFx(tharnId) is not { } settings) return null;
            // A flash would betray who hides.
            if (isVisible) DrawApplicationFx(type, tick, settings.EffectApplicationFx, place);
            return settings.Find(type) is { } fx ? Spawn(fx.Prefab, place, fx.BoneName) : null;
        }

        private void DrawApplicationFx(EffectType type, int tick, EffectApplicationFx settings, IFxSpawnPlace place)
        {
            var desc = EffectUtils.GetEffectDesc(type);
            if (!desc.DisplayApplicationFx) return;
            ref var flashes = ref desc.IsHarmful ? ref _negativeFlashes : ref _positiveFlashes;
            if (!flashes.Pass(tick, ApplicationFxDelayTicks)) return;
            if (Spawn(desc.IsHarmful ? settings.NegativePrefab : settings.PositivePrefab, place, settings.BoneName) is { } flash)
                pool.DeferredReturn(flash);
        }

        private EffectFxBehavior? Spawn(string name, IFxSpawnPlace place, string boneName)
        {
            if (fxProvider.Find<EffectFxBehavior>(name) is not { } prefab) return null;
            var effect = pool.Get(prefab);
            effect.Spawn(place, boneName);
            return effect;
        }

        private struct FxInfo
        {
            public bool IsSeen;
            public int LastSeenTick;
            public EffectFxBehavior? Fx;
        }
    }
}
