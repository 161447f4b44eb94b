using System.Numerics;
using Engine;
using Tharn.Common.Logger;
using Tharn.Common.Projectiles;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;
using HitTargetType = Tharn.Common.Projectiles.Components.HitTargetType;
using Laser = Tharn.Common.Projectiles.Components.Laser;

namespace Client.Battle;

/// <summary>
/// Shows the beams of laser weapons. The player's own ends where the camera aims, so that it follows the hand; others end where the
/// simulation says.
/// </summary>
public sealed class BeamView : IQueryView<BeamView.BeamData, Projectile, Laser>, IDisposable
{
    private const int MostBeams = 50;

    /// <summary>In seconds. On a fast screen, sparks of every frame would hide what is hit, and take the room of others.</summary>
    private const float HitInterval = 1 / 60f;

    private static readonly int OverheatAnimationId = NameId.Of("Overheat");

    private readonly FxEngine _fxEngine;
    private readonly IFxProvider _fxProvider;
    private readonly ITharnWorld _world;
    private readonly IFxPool _pool;
    private readonly QueryUpdater<BeamData, Projectile, Laser> _updater;
    private readonly Spares<BeamData> _spares = new(MostBeams, static () => new BeamData());
    private uint _clientId;
    private Vector3 _aimPoint;
    private float _untilHits;
    private bool _areHitsDue;
    private IFxSpawnPlaceCollection _mountPoints = null!;

    public BeamView(FxEngine fxEngine, IFxProvider fxProvider, ITharnWorld world, IFxPool pool)
    {
        (_fxEngine, _fxProvider, _world, _pool) = (fxEngine, fxProvider, world, pool);
        _updater = new QueryUpdater<BeamData, Projectile, Laser>(this, MostBeams);
    }

    public void Update(GameState gs, uint clientId, Vector3 aimPoint, IFxSpawnPlaceCollection mountPoints)
    {
        (_clientId, _aimPoint, _mountPoints) = (clientId, aimPoint, mountPoints);
        _untilHits -= Runtime.Current.Clock.DeltaTime;
        _areHitsDue = _untilHits <= 0;
        if (_areHitsDue) _untilHits = MathF.Max(_untilHits + HitInterval, 0);
        _updater.Update(gs);
    }

    public void Dispose() => _updater.Dispose();

    void IQueryView<BeamData, Projectile, Laser>.InitQuery(IEntityQuery query)
    {
    }

    BeamData? IQueryView<BeamData, Projectile, Laser>.Create(
        GameState gs, Entity entity, in Projectile projectile, in Laser laser) =>
        gs.RuleBook.DropTeamMember[projectile.DropTeamId] is { } member && gs.WorldState.Avatar[projectile.OwnerId] is { TharnInited: true }
            ? CreateData(projectile.WeaponId, member.TharnDbId)
            : null;

    void IQueryView<BeamData, Projectile, Laser>.Update(
        GameState gs, Entity entity, in Projectile projectile, in Laser laser, BeamData? data)
    {
        if (data is null) return;
        // The scope hides the player's own body, but must not hide what he shoots.
        data.BeamFxBehaviour.SitOn(data.Muzzle, outlastsBone: projectile.OwnerId == _clientId);
        UpdateHitPoint(gs, data, entity, projectile);
        // Only beams whose damage follows their charge have one.
        ref var charge = ref gs.Projectiles!.GetTable<ChargeDamageModifier>().FindComponent(entity, out var hasCharge);
        UpdateBeam(hasCharge ? charge.NormalizedDamageMultiplier : 0, data);
        UpdateHits(data);
    }

    void IQueryView<BeamData, Projectile, Laser>.Destroy(BeamData? data)
    {
        if (data is null) return;
        _pool.Return(data.BeamFxBehaviour);
        _spares.Return(data);
    }

    private static void UpdateBeam(float charge, BeamData data)
    {
        var beam = data.BeamFxBehaviour;
        beam.Lenght = Vector3.Distance(beam.Transform.Position, data.HitPoint) * 0.01f;
        beam.Transform.LookAt(data.HitPoint);
        if (beam.GetComponent<Animator>() is not { } animator) return;
        if (MathF.Abs(data.LastCharge - charge) > 0.01f && animator.SceneObject.ActiveInHierarchy)
        {
            beam.SetEnd(false);
            animator.SetBool(OverheatAnimationId, false);
            animator.Play(animator.CurrentState, charge);
            data.LastCharge = charge;
        }
        else if (charge < 0)
        {
            beam.SetEnd(true);
            animator.SetBool(OverheatAnimationId, true);
        }
    }

    private BeamData? CreateData(uint weaponId, int tharnId)
    {
        var settings = _fxProvider.GetWeaponFx(tharnId);
        if (_fxProvider.Find<LaserBehavior>(settings?.Laser) is not { } prefab)
        {
            Log.Error($"Laser prefab is missing for tharn#{tharnId}");
            return null;
        }

        if (_mountPoints.TryGet(weaponId, out var place) != SpawnPlaceState.Ready)
        {
            Log.Error($"Mount points are missing for tharn#{tharnId}");
            return null;
        }

        var data = _spares.Take();
        (data.BeamFxBehaviour, data.Muzzle) = (_pool.Get(prefab), place!.GetByBone(settings!.BoneName));
        (data.HitPrefabs, data.LastCharge) = (settings.Hits, -1);
        return data;
    }

    private void UpdateHitPoint(GameState gs, BeamData data, Entity entity, in Projectile projectile)
    {
        if (projectile.OwnerId != _clientId)
        {
            ref var result = ref gs.Projectiles!.GetTable<ProjectileHitScanResult>().FindComponent(entity, out data.HitResult);
            if (data.HitResult) (data.HitPoint, data.HitNormal, data.HitType) = (result.HitPoint, result.HitNormal, result.TargetType);
            else data.HitPoint = projectile.Position;
            return;
        }

        var origin = data.BeamFxBehaviour.Transform.Position;
        var way = _aimPoint - origin;
        data.HitResult = PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
            _world, gs, projectile.OwnerId, origin, Vectors.Normalize(way), way.Length() + 0.1f, LayerIds.HitScanMask, out var hit);
        if (data.HitResult) (data.HitPoint, data.HitNormal, data.HitType) = (hit.Point, hit.Normal, hit.GameplayObject.ToHitTargetType());
        else data.HitPoint = _aimPoint;
    }

    private void UpdateHits(BeamData data)
    {
        if (!_areHitsDue || !data.HitResult) return;
        if (_fxProvider.Find<WeaponHitBehavior>(ProjectileHitView.ChooseHit(data.HitPrefabs, data.HitType)) is { Fx: not -1 } fx)
            _fxEngine.SpawnEffect(fx.Fx, data.HitPoint, fx.RotationFor(data.HitNormal));
    }

    /// <summary>The beam of one weapon, for one burst.</summary>
    public sealed class BeamData
    {
        public HitFx HitPrefabs = null!;
        public LaserBehavior BeamFxBehaviour = null!;
        public Transform Muzzle = null!;
        public float LastCharge;
        public Vector3 HitPoint;
        public Vector3 HitNormal;
        public bool HitResult;
        public HitTargetType HitType;
    }
}
