using System.Numerics;
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>A blade that spins and glows before its weapon, and flies when it is let go.</summary>
public sealed class SawBladeBehavior : ProjectileBehavior
{
    private float _rotationSpeed;
    private float _heat = 1;
    private bool _isFlying;
    private bool _isHitting;
    private bool _isActivated;

    private Glide _muzzle;

    public float SawMinSize = 0.5f;
    public float SawSizeMul = 0.5f;
    public float FxMinSize = 0.5f;
    public float FxSizeMul = 0.5f;

    /// <summary>Degrees in a second for each tick of charge.</summary>
    public float RotationSpeedPerCharge = 20;
    public float BaseRotationSpeed = 200;

    /// <summary>Only the owner sees it.</summary>
    public SceneObject? Marker;
    public Transform? SpinningPart;
    public Transform? DirectionalPart;
    public ParticleSystem? Saw;
    public ParticleSystem? SawGlow;
    public ParticleSystem? Hit;
    public ParticleSystem? Sparks;
    public ParticleSystem? Lightning;
    public ParticleSystem? Arrow;
    public ParticleSystem? FlyFx;
    public TrailRenderer? FlyTrail;
    public ShotAudio? ShotAudio;

    /// <summary>Holds the blade to its weapon until it is let go.</summary>
    public LineRenderer? Tether;

    public override void InitProjectile(GameState gs, in Projectile projectile, uint clientId)
    {
        base.InitProjectile(gs, projectile, clientId);
        if (Marker is not null) Marker.Active = clientId == projectile.OwnerId;
        _muzzle = new Glide(projectile.Origin);
        (_rotationSpeed, _isFlying, _isHitting, _isActivated) = (BaseRotationSpeed, false, false, false);
        Transform.Rotation = Quaternion.Identity;
        SetHeat(0);
    }

    public override void UpdateProjectile(GameState state, in Projectile projectile, Entity projectileEntity, float interpolationTime)
    {
        base.UpdateProjectile(state, projectile, projectileEntity, interpolationTime);
        UpdateCharge(state, projectileEntity);
        if (_rotationSpeed > 0 && SpinningPart is not null)
            SpinningPart.RotateAround(SpinningPart.Position, Vector3.UnitY, _rotationSpeed * Clock.DeltaTime);
        UpdateHits(state, projectileEntity);
        if (Tether is null) return;
        Tether.Points.Clear();
        if (_isFlying) return;
        Tether.Points.Add(_muzzle.Follow(projectile.Origin, Clock.DeltaTime));
        Tether.Points.Add(Tether.Transform.Position);
    }

    public override void DestroyProjectile()
    {
        base.DestroyProjectile();
        if (FlyTrail is not null) FlyTrail.IsEmitting = false;
        Tether?.Points.Clear();
        Hit?.Stop();
        FlyFx?.Stop();
        ShotAudio?.StopAudio();
    }

    protected override void OnCreated() => SetHeat(0);

    protected override void UpdateTransform(Vector3 position, Vector3 dir)
    {
        Transform.Position = position;
        DirectionalPart?.LookAt(position + Vectors.Normalize(dir with { Y = 0 }));
    }

    private static void Fade(ParticleSystem? system, float size, float alpha)
    {
        if (system is null) return;
        (system.StartSize, system.StartColor) = (size, system.StartColor.WithAlpha(alpha));
    }

    /// <summary>A launched blade has no saw any more.</summary>
    private void UpdateCharge(GameState state, Entity entity)
    {
        if (_isFlying) return;
        ref var blade = ref state.Projectiles!.GetTable<SawBlade>().FindComponent(entity, out var isHeld);
        if (!isHeld)
        {
            _isFlying = true;
            FlyFx?.Play();
            if (FlyTrail is not null) FlyTrail.IsEmitting = true;
            return;
        }

        _rotationSpeed = BaseRotationSpeed + (RotationSpeedPerCharge * blade.ChargeTicks);
        SetHeat(blade.ChargeNormalized);
        if (blade.IsActive == _isActivated) return;
        _isActivated = blade.IsActive;
        if (_isActivated) ShotAudio?.PlayAudio();
        else ShotAudio?.StopAudio();
    }

    private void SetHeat(float heat)
    {
        if (MathF.Abs(heat - _heat) < 0.01f) return;
        _heat = heat;
        Fade(Sparks, FxMinSize + (FxSizeMul * heat), heat);
        Fade(Lightning, heat * 1.5f, heat);
        Arrow?.Tint(Color.White.WithAlpha(heat));
        SawGlow?.Tint(Color.White.WithAlpha(heat));
        var size = new Vector3(SawMinSize + (SawSizeMul * heat));
        if (Saw is not null) Saw.Transform.LocalScale = size;
        if (SawGlow is not null) SawGlow.Transform.LocalScale = size;
    }

    private void UpdateHits(GameState state, Entity entity)
    {
        var hits = _heat > 0.01f && state.Projectiles!.GetTable<ProjectileHitScanResult>().HasComponent(entity);
        if (hits == _isHitting) return;
        _isHitting = hits;
        if (hits) Hit?.Play();
        else Hit?.Stop();
    }
}
