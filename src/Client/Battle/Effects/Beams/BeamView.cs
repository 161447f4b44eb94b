/*
 * Draws laser beams by letting a QueryUpdater walk the entities that have both Projectile and
 * Laser. Update stores the client, aim point and mount points, then runs the updater, which calls
 * back into Create, Update and Destroy; these read the stored values. Beam objects are kept by
 * weapon in _beamHistory, so the end of a burst only hides a beam and the next burst shows it
 * again. The objects themselves are destroyed in Dispose.
 */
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
    private static readonly int OverheatAnimationId = NameId.Of("Overheat");

    private readonly FxEngine _fxEngine;
    private readonly IFxProvider _fxProvider;
    private readonly ITharnWorld _world;
    private readonly QueryUpdater<BeamData, Projectile, Laser> _updater;
    /// <summary>
    /// Keyed by weapon id, not by projectile entity, so a new projectile of the same weapon finds
    /// its old beam.
    /// </summary>
    private readonly Dictionary<uint, BeamData> _beamHistory = [];
    private uint _clientId;
    private Vector3 _aimPoint;
    /// <summary>
    /// Null until the first Update; GetData relies on it being set before the updater runs.
    /// </summary>
    private IFxSpawnPlaceCollection _mountPoints = null!;

    public BeamView(FxEngine fxEngine, IFxProvider fxProvider, ITharnWorld world)
    {
        (_fxEngine, _fxProvider, _world) = (fxEngine, fxProvider, world);
        _updater = new QueryUpdater<BeamData, Projectile, Laser>(this, 50);
    }

    public void Update(GameState gs, uint clientId, Vector3 aimPoint, IFxSpawnPlaceCollection mountPoints)
    {
        (_clientId, _aimPoint, _mountPoints) = (clientId, aimPoint, mountPoints);
        _updater.Update(gs);
    }

    public void Dispose()
    {
        _updater.Dispose();
        foreach (var beam in _beamHistory.Values)
        {
            // A beam hangs under a bone of its weapon, so it may already be gone.
            if (!beam.IsDestroyed) beam.BeamFxBehaviour.SceneObject.Destroy();
        }

        _beamHistory.Clear();
    }

    void IQueryView<BeamData, Projectile, Laser>.InitQuery(IEntityQuery query)
    {
    }

    /// <summary>
    /// Null, when the team member is unknown or GetData finds no prefab or mount, makes the Update
    /// and Destroy callbacks skip this entity.
    /// </summary>
    BeamData? IQueryView<BeamData, Projectile, Laser>.Create(
        GameState gs, Entity entity, in Projectile projectile, in Laser laser) =>
        gs.RuleBook.DropTeamMember[projectile.DropTeamId] is { } member ? GetData(projectile.WeaponId, member.TharnDbId) : null;

    void IQueryView<BeamData, Projectile, Laser>.Update(
        GameState gs, Entity entity, in Projectile projectile, in Laser laser, BeamData? data)
    {
        if (data is null || data.IsDestroyed) return;
        UpdateHitPoint(gs, data, entity, projectile);
        // Only beams whose damage follows their charge have one.
        ref var charge = ref gs.Projectiles!.GetTable<ChargeDamageModifier>().FindComponent(entity, out var hasCharge);
        UpdateBeam(hasCharge ? charge.NormalizedDamageMultiplier : 0, data);
        UpdateHits(data);
    }

    void IQueryView<BeamData, Projectile, Laser>.Destroy(BeamData? data)
    {
        if (data is null) return;
        if (!data.IsDestroyed) data.BeamFxBehaviour.SceneObject.Active = false;
        // Forgetting the effect makes UpdateHits choose one afresh in the next burst.
        data.HitFx = null;
    }

    private static void UpdateBeam(float charge, BeamData data)
    {
        var beam = data.BeamFxBehaviour;
        beam.SceneObject.Active = true;
        // World distance to the beam's own unit: an end 250 away gives 2.5.
        beam.Lenght = Vector3.Distance(beam.Transform.Position, data.HitPoint) * 0.01f;
        beam.Transform.LookAt(data.HitPoint);
        if (data.Animator is not { } animator) return;
        // Compared with the last charge applied, not the last one seen, so slow changes add up:
        // after 0.50, 0.505 is passed over but 0.512 is applied. While the animator is inactive
        // LastCharge stays as it was, so the change is still applied later.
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

    private BeamData? GetData(uint weaponId, int tharnId)
    {
        // A beam whose object was destroyed counts as missing and is replaced below.
        if (_beamHistory.TryGetValue(weaponId, out var data) && !data.IsDestroyed) return data;
        var settings = _fxProvider.GetWeaponFx(tharnId);
        if (_fxProvider.Find<LaserBehavior>(settings?.Laser) is not { } prefab)
        {
            Log.Error($"Laser prefab is missing for tharn#{tharnId}");
            return null;
        }

        // Both failures return before anything is stored, so a later call for this weapon tries
        // again.
        if (_mountPoints.TryGet(weaponId, out var place) != SpawnPlaceState.Ready)
        {
            Log.Error($"Mount points are missing for tharn#{tharnId}");
            return null;
        }

        // Made under the weapon's bone, which is also where UpdateHitPoint starts its ray.
        var beam = prefab.SceneObject.Instantiate(place!.GetByBone(settings!.BoneName)).GetComponent<LaserBehavior>()!;
        return _beamHistory[weaponId] = new BeamData(beam, settings.Hits);
    }

    private void UpdateHitPoint(GameState gs, BeamData data, Entity entity, in Projectile projectile)
    {
        if (projectile.OwnerId != _clientId)
        {
            ref var result = ref gs.Projectiles!.GetTable<ProjectileHitScanResult>().FindComponent(entity, out data.HitResult);
            // Without a hit the old normal and type stay in place; UpdateHits doesn't read them
            // then.
            if (data.HitResult) (data.HitPoint, data.HitNormal, data.HitType) = (result.HitPoint, result.HitNormal, result.TargetType);
            else data.HitPoint = projectile.Position;
            return;
        }

        var origin = data.BeamFxBehaviour.Transform.Position;
        var way = _aimPoint - origin;
        // The extra 0.1 lets the ray reach a surface that lies right at the aim point: with the
        // aim 20 away it is 20.1 long.
        data.HitResult = PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
            _world, gs, projectile.OwnerId, origin, Vectors.Normalize(way), way.Length() + 0.1f, LayerIds.HitScanMask, out var hit);
        if (data.HitResult) (data.HitPoint, data.HitNormal, data.HitType) = (hit.Point, hit.Normal, hit.GameplayObject.ToHitTargetType());
        else data.HitPoint = _aimPoint;
    }

    private void UpdateHits(BeamData data)
    {
        if (!data.HitResult)
        {
            data.HitFx = null;
            return;
        }

        // The prefab is looked up only when the kind of target changes or none is held, not on
        // each update.
        if (data.HitType != data.LastObjectType || data.HitFx is null)
        {
            data.HitFx = _fxProvider.Find<WeaponHitBehavior>(ProjectileHitView.ChooseHit(data.HitPrefabs, data.HitType));
            data.LastObjectType = data.HitType;
        }

        // Runs on every update while the beam hits, so the effect follows the moving end; -1
        // stands for no effect.
        if (data.HitFx is { Fx: not -1 } fx) _fxEngine.SpawnEffect(fx.Fx, data.HitPoint, fx.RotationFor(data.HitNormal));
    }

    /// <summary>The beam of one weapon, kept from one burst to the next.</summary>
    public sealed class BeamData(LaserBehavior beam, HitFx hits)
    {
        public readonly HitFx HitPrefabs = hits;
        public readonly LaserBehavior BeamFxBehaviour = beam;
        public readonly Animator? Animator = beam.SceneObject.GetComponent<Animator>();
        /// <summary>
        /// Starts outside the range of normal charges, so that even a first charge of 0 differs
        /// enough to be applied.
        /// </summary>
        public float LastCharge = -1;
        public HitTargetType LastObjectType;
        public Vector3 HitPoint;
        public Vector3 HitNormal;
        public bool HitResult;
        public HitTargetType HitType;
        public WeaponHitBehavior? HitFx;

        public bool IsDestroyed => BeamFxBehaviour.IsDestroyed;
    }
}
