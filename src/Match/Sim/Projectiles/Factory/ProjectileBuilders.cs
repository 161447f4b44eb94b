using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>
/// What projectiles can be made of. No weapon type is coded anywhere: a weapon is the sum of the traits that its rules name. To add a trait,
/// add its builder here and put it in its place in <see cref="All"/>.
/// </summary>
internal static class ProjectileBuilders
{
    private const float Negligible = 0.00001f;

    private static readonly IProjectileBuilder PredictionBuilder =
        Tag<PredictedClientTag>((_, weapon) => weapon.PredictedClientId == weapon.OwnerId ? weapon.Weapon : null);

    private static readonly IProjectileBuilder TimeTravelBuilder = Component(
        (_, weapon) => weapon.IsServer ? weapon.Weapon : null,
        (GameState gs, WeaponData weapon, WorldState.Weapon _, in Projectile _) =>
            new ProjectileTimeTravel { TickDelta = gs.Time - gs.WorldState.AvatarVolatile[weapon.OwnerId]!.PlayerSimulationTick });

    private static readonly IProjectileBuilder AccelerationBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileAcceleration[weapon.DropTeamWeaponId] is { } row
            && MathF.Abs(row.ProjectileAcceleration) > Negligible ? row : null,
        (GameState _, WeaponData _, DropTeamProjectileAcceleration row, in Projectile _) => new ProjectileAcceleration
        {
            Acceleration = row.ProjectileAcceleration, MaxSpeed = row.ProjectileSpeedMax, MinSpeed = row.ProjectileSpeedMin,
        });

    private static readonly IProjectileBuilder EmpowerBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamEmpoweredShotPerk[weapon.DropTeamWeaponId],
        (GameState _, WeaponData weapon, DropTeamEmpoweredShotPerk _, in Projectile _) =>
            weapon.Mods!.IsEmpowered ? default(ProjectileEmpowered) : null);

    private static readonly IProjectileBuilder BounceBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileBounce[weapon.DropTeamWeaponId],
        (GameState _, WeaponData _, DropTeamProjectileBounce row, in Projectile _) =>
            new ProjectileBounce { Mode = row.BounceOffAnySurface ? BounceMode.AnySurface : BounceMode.GeometryOnly });

    private static readonly IProjectileBuilder VariableSpeedBuilder = new ChangeBuilder<DropTeamProjectileVarSpeed>(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileVarSpeed[weapon.DropTeamWeaponId],
        (GameState gs, WeaponData _, DropTeamProjectileVarSpeed row, ref Projectile projectile) =>
            projectile.Speed = gs.Random!.Shots.Range(row.MinProjectileSpeed, projectile.Speed));

    private static readonly IProjectileBuilder FollowBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileFollow[weapon.DropTeamWeaponId],
        (GameState gs, WeaponData weapon, DropTeamProjectileFollow _, in Projectile _) =>
            new ProjectileFollow { TargetLocation = gs.WorldState.WeaponShot[weapon.WeaponId]!.TargetPosition });

    private static readonly IProjectileBuilder OscillationBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileOscillation[weapon.DropTeamWeaponId] is { EnabledByDefault: true } row ? row : null,
        (GameState gs, WeaponData _, DropTeamProjectileOscillation _, in Projectile _) =>
            new ProjectileOscillation { TimeOffset = gs.Random!.Shots.Range(0, ProjectileOscillationEx.MaxTimeOffset) });

    private static readonly IProjectileBuilder MineBuilder =
        Tag<ProjectileMineOnHit>((gs, weapon) => gs.RuleBook.DropTeamMineOnCollision[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder SingleTargetDamageBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileDirectDamage[weapon.DropTeamWeaponId] is { Damage: > 0 } row ? row : null,
        (GameState _, WeaponData _, DropTeamProjectileDirectDamage row, in Projectile _) =>
            new SingleTargetDamage { Damage = row.Damage, DamageTypeIndex = row.DamageTypeIndex });

    private static readonly IProjectileBuilder SphereDamageBuilder = Component(
        (gs, weapon) => weapon.IsServer ? gs.RuleBook.DropTeamFlamethrower[weapon.DropTeamWeaponId] : null,
        (GameState _, WeaponData _, DropTeamFlamethrower row, in Projectile _) =>
            new SphereDamageConstant { Radius = row.HitRadius, Damage = row.Damage, DamageTypeIndex = row.DamageTypeIndex });

    private static readonly IProjectileBuilder SphereDamageOnHandledBuilder = new CombinedBuilder(
        Component(
            (gs, weapon) => Explosive(gs, weapon) is { } row && IsUniform(row) ? row : null,
            (GameState gs, WeaponData weapon, DropTeamProjectileExplosive row, in Projectile _) => new SphereDamageOnStop
            {
                Radius = ExplosionRadius(gs, weapon, row),
                Damage = row.ExplosionDamageInCenter,
                DamageTypeIndex = row.ExplosionDamageTypeIndex,
            }),
        Component(
            (gs, weapon) => Explosive(gs, weapon) is { } row && !IsUniform(row) ? row : null,
            (GameState gs, WeaponData weapon, DropTeamProjectileExplosive row, in Projectile _) => new SphereVariableDamageOnStop
            {
                Radius = ExplosionRadius(gs, weapon, row),
                DamageInCenter = row.ExplosionDamageInCenter,
                DamageAtBorder = row.ExplosionDamageAtBorder,
                DamageTypeIndex = row.ExplosionDamageTypeIndex,
            }));

    private static readonly IProjectileBuilder StopOnTouchBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileExplosive[weapon.DropTeamWeaponId] is { DetonationRadius: > float.Epsilon } row ? row : null,
        (GameState _, WeaponData _, DropTeamProjectileExplosive row, in Projectile _) => new StopOnTouch { Radius = row.DetonationRadius });

    private static readonly IProjectileBuilder FlakBuilder = new ChangeBuilder<DropTeamProjectileVarLifetime>(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileVarLifetime[weapon.DropTeamWeaponId],
        (GameState gs, WeaponData _, DropTeamProjectileVarLifetime row, ref Projectile projectile) =>
            projectile.RemainingLifespan = gs.Random!.Shots.Range(row.MinProjectileLifetimeTicks, projectile.RemainingLifespan));

    private static readonly IProjectileBuilder PlasmaLanceBuilder = new CombinedBuilder(
        Component(
            (gs, weapon) => gs.RuleBook.DropTeamPlasmaLance[weapon.DropTeamWeaponId],
            (GameState _, WeaponData _, DropTeamPlasmaLance row, in Projectile projectile) =>
                new PlasmaLance { TailPosition = projectile.Position, TailSpeed = row.TailSpeedMax }),
        Tag<PlasmaLanceDamage>((gs, weapon) => weapon.IsServer ? gs.RuleBook.DropTeamPlasmaLance[weapon.DropTeamWeaponId] : null));

    private static readonly IProjectileBuilder SprayBuilder = Component(
        (gs, weapon) => weapon.IsServer ? gs.RuleBook.DropTeamSpraygun[weapon.DropTeamWeaponId] : null,
        (GameState gs, WeaponData _, DropTeamSpraygun row, in Projectile _) => new SphereDamagePoison
        {
            PeriodTicks = SingletonUtils.GetGamePlaySettings(gs).PoisonCloudTickInterval,
            Radius = row.HitRadius,
            Damage = row.Damage,
            DamageTypeIndex = row.DamageTypeIndex,
        });

    private static readonly IProjectileBuilder TeslaBuilder =
        Tag<Tesla>((gs, weapon) => gs.RuleBook.DropTeamTeslaGun[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder LaserMineBuilder = Tag<LaserMine>((gs, weapon) =>
        gs.RuleBook.DropTeamLaser[weapon.DropTeamWeaponId] is null ? null : gs.RuleBook.DropTeamMine[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder SawBladeBuilder = new CombinedBuilder(
        Component(
            (gs, weapon) => gs.RuleBook.DropTeamSawBlade[weapon.DropTeamWeaponId],
            (GameState _, WeaponData weapon, DropTeamSawBlade row, in Projectile _) => new SawBlade
            {
                Radius = row.DamageRadius,
                MinRange = weapon.WeaponRules.NozzleOffset,
                MaxRange = row.MaxMeleeRange,
                MaxBonusHitScanRange = row.HitScanBonusRange,
                MaxBonusRangeFromRotation = row.MaxBonusRangeFromRotation,
                AngularInterpolationK = row.AngularInterpolationK,
                HitScanInterpolationK = row.HitScanInterpolationK,
                FullChargeTicks = row.FullChargeTicks,
                DischargeSpeedPerTick = row.DischargeSpeedPerTick,
            }),
        Component(
            (gs, weapon) => weapon.IsServer ? gs.RuleBook.DropTeamSawBlade[weapon.DropTeamWeaponId] : null,
            (GameState _, WeaponData _, DropTeamSawBlade row, in Projectile _) =>
                new SawBladeDamage { MinMeleeDamage = row.MinMeleeDamage, MaxMeleeDamage = row.MaxMeleeDamage }));

    private static readonly IProjectileBuilder MineOnBounceBuilder =
        Tag<ProjectileMineOnBounce>((gs, weapon) => gs.RuleBook.DropTeamMineOnBouncePerk[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder RapidFireBuilder =
        Tag<ProjectileRapidFire>((gs, weapon) => gs.RuleBook.DropTeamRapidFirePerk[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder InfectionBuilder =
        Tag<ProjectileInfectionSource>((gs, weapon) => gs.RuleBook.DropTeamInfectionPerk[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder WeaponHitStacksBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamWeaponStacks[weapon.DropTeamWeaponId] is { Mode: WeaponStackingMode.OnHit } row ? row : null,
        (GameState _, WeaponData _, DropTeamWeaponStacks row, in Projectile _) =>
            new WeaponHitStack { StacksPerHit = row.HitMultiplier, TimeoutTicks = row.StacksTimeoutTicks });

    private static readonly IProjectileBuilder SawBladeShotPerkBuilder = Component(
        (gs, weapon) => gs.RuleBook.DropTeamSawBladeShotPerk[weapon.DropTeamWeaponId],
        (GameState gs, WeaponData weapon, DropTeamSawBladeShotPerk _, in Projectile _) =>
            new SawBladeShot { PerkId = weapon.DropTeamWeaponId, RandomSeed = gs.Random!.Shots.Range(0, 1000000) });

    /// <summary>All builders in the order in which they work: a later one sees and may replace what an earlier one made.</summary>
    public static readonly IProjectileBuilder[] All =
    [
        new ProjectileBuilder(),
        new LaserBuilder(),
        PredictionBuilder,
        TimeTravelBuilder,
        AccelerationBuilder,
        EmpowerBuilder,
        new BallisticBuilder(),
        BounceBuilder,
        VariableSpeedBuilder,
        FollowBuilder,
        OscillationBuilder,
        MineBuilder,
        new DispersionBuilder(),
        SingleTargetDamageBuilder,
        SphereDamageBuilder,
        SphereDamageOnHandledBuilder,
        StopOnTouchBuilder,
        new DamageModifierBuilder(),
        FlakBuilder,
        PlasmaLanceBuilder,
        SprayBuilder,
        TeslaBuilder,
        LaserMineBuilder,
        SawBladeBuilder,
        MineOnBounceBuilder,
        RapidFireBuilder,
        InfectionBuilder,
        WeaponHitStacksBuilder,
        SawBladeShotPerkBuilder,
        new ProjectileEffectBuilder(),
    ];

    private static ComponentBuilder<TRow, TComponent> Component<TRow, TComponent>(
        RowOf<TRow> rowOf, ComponentOf<TRow, TComponent> componentOf)
        where TRow : class
        where TComponent : struct, IComponentData =>
        new(rowOf, componentOf);

    private static ComponentBuilder<object, TTag> Tag<TTag>(RowOf<object> rowOf)
        where TTag : struct, IComponentData =>
        new(rowOf, (GameState _, WeaponData _, object _, in Projectile _) => default(TTag));

    private static DropTeamProjectileExplosive? Explosive(GameState gs, in WeaponData weapon) =>
        weapon.IsServer ? gs.RuleBook.DropTeamProjectileExplosive[weapon.DropTeamWeaponId] : null;

    private static bool IsUniform(DropTeamProjectileExplosive row) =>
        MathF.Abs(row.ExplosionDamageInCenter - row.ExplosionDamageAtBorder) < 1;

    private static float ExplosionRadius(GameState gs, in WeaponData weapon, DropTeamProjectileExplosive row) =>
        row.ExplosionHitRadius * (gs.WorldState.EffectModifiers[weapon.OwnerId]?.ExplosionRadiusMultiplier ?? 1);
}
