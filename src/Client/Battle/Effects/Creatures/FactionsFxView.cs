using System.Numerics;
using Common.ECS;
using Engine;
using Tharn.Common.Logger;
using Tharn.Common.Projectiles;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows what the factions can do: rage, marks, healing, and the armour that takes a hit.</summary>
public sealed class FactionsFxView(
    IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider, ITharnDb db, FxEngine engine, ITime time) : IDisposable
{
    private readonly RageEffectUpdater _rageUpdater = new(spawnPlaces, fxPool, fxProvider);
    private readonly RegenEffectUpdater _regenUpdater = new(spawnPlaces, fxPool, fxProvider);
    private readonly MarkEffectUpdater _markUpdater = new(spawnPlaces, fxPool, fxProvider);
    private readonly FactionsHitView _factionHits = new(engine, spawnPlaces, db, time);
    private int _lastTick;

    /// <summary>Makes the records of all creatures in the rule book.</summary>
    public void Prepare(GameState gs)
    {
        _rageUpdater.Prepare(gs);
        _regenUpdater.Prepare(gs);
        _markUpdater.Prepare(gs);
        _factionHits.Prepare(gs);
    }

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void PostUpdate(GameState gs, uint clientId)
    {
        if (_lastTick >= gs.Time) return;
        _lastTick = gs.Time;
        _rageUpdater.PostUpdate(gs, clientId);
        _regenUpdater.PostUpdate(gs, clientId);
        _markUpdater.PostUpdate(gs, clientId);
        _factionHits.PostUpdate(gs);
    }

    public void Dispose()
    {
        _rageUpdater.Dispose();
        _regenUpdater.Dispose();
        _markUpdater.Dispose();
    }
}

/// <summary>Shows that a creature's protective layer was hit, each faction in its way.</summary>
public sealed class FactionsHitView(FxEngine engine, IFxSpawnPlaceCollection spawnPlaces, ITharnDb db, ITime time)
{
    /// <summary>By drop-team member; null for those without such a layer.</summary>
    private readonly Dictionary<uint, LayerHits?> _hitStrategies = [];
    private int _lastTick;

    public void Prepare(GameState gs)
    {
        foreach (var (id, member) in gs.RuleBook.DropTeamMember)
        {
            if (!_hitStrategies.ContainsKey(id)) _hitStrategies.Add(id, Create(member.TharnDbId, member.AvatarId));
        }
    }

    public void PostUpdate(GameState gs)
    {
        if (_lastTick >= gs.ClientTime) return;
        _lastTick = gs.ClientTime;
        foreach (var (_, avatar) in gs.WorldState.Avatar)
        {
            if (avatar.TharnInited) _hitStrategies.GetValueOrDefault(avatar.SelectedDropTeamMemberId)?.UpdateHits(gs);
        }
    }

    private LayerHits? Create(int tharnId, uint avatarId)
    {
        var (faction, fx) = (db.GetFaction(tharnId), db.GetFactionFx(tharnId));
        if (faction is null || fx is null)
        {
            Log.Error($"Can't spawn hit fx, because faction settings are missing. Ignoring... TharnDb Id:{tharnId}");
            return null;
        }

        return faction.Faction switch
        {
            FactionType.Red => new LayerHits(static world => world.Armor, true, Effect(fx.ArmorHit), avatarId),
            FactionType.Green => new LayerHits(static world => world.Carapace, false, Effect(fx.CarapaceHit), avatarId),
            FactionType.Blue => new LayerHits(static world => world.ForceProtection, false, Effect(fx.ForceProtectionHit), avatarId),
            _ => null,
        };

        FxEngineHitEffect Effect(FxEngineLink link) => new(engine, avatarId, link, spawnPlaces, time);
    }
}

/// <summary>Watches one protective layer of one creature.</summary>
/// <param name="layerOf">The layer's table.</param>
/// <param name="outlivesLayer">Hits that don't reach the health show too, even when the layer is empty.</param>
/// <param name="hitEffect">What to play.</param>
/// <param name="targetId">The creature.</param>
public sealed class LayerHits(Func<TableSet, Table<Health>> layerOf, bool outlivesLayer, FxEngineHitEffect hitEffect, uint targetId)
{
    private float? _lastValue;

    public void UpdateHits(GameState gs)
    {
        // Between two ticks the creature may have left.
        if (hitEffect.IsPlaying || layerOf(gs.WorldState)[targetId] is not { } layer) return;
        var isDamaged = layer.CurrentHealth < _lastValue;
        _lastValue = layer.CurrentHealth;
        if (!isDamaged)
        {
            var mayShow = outlivesLayer ? gs.WorldState.Health[targetId] is { } health && health.CurrentHealth <= _lastValue : _lastValue > 0;
            if (!mayShow || gs.Projectiles is null || !ProjectileUtils.IsHitByEnemy(gs.Projectiles, targetId)) return;
        }

        hitEffect.PlayEffect();
    }
}

/// <summary>An effect of the effect engine on a creature that never overlaps itself.</summary>
public sealed class FxEngineHitEffect(FxEngine engine, uint targetId, FxEngineLink fxLink, IFxSpawnPlaceCollection spawnPlaces, ITime time)
{
    private double _playEndTime;

    public bool IsPlaying => _playEndTime > time.ScaledTime;

    public void PlayEffect()
    {
        if (spawnPlaces.TryGet(targetId, out var place) != SpawnPlaceState.Ready) return;
        var bone = string.IsNullOrWhiteSpace(fxLink.BoneName) ? place!.CenterTransform ?? place.Root : place!.GetByBone(fxLink.BoneName);
        var handle = engine.SpawnEffect(fxLink.FxId, bone.Position, Vector3.Zero);
        if (handle >= 0 && fxLink.AttachToBoneTransform) engine.LinkTransform(handle, bone);
        _playEndTime = time.ScaledTime + fxLink.EffectDurationS;
    }
}
