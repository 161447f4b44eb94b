/*
 * Declares the traits as small builders and lists them in their working order. Most pair a lookup,
 * which returns a rule row or null for "not this weapon", with a function that makes the
 * component. The lookup runs once to decide whether the trait applies and again at each shot,
 * where it must still find a row; what changes from shot to shot belongs in the component
 * function. Several builders draw from the shared random numbers, so their order in the list
 * decides who gets which draw, and no server-only builder may draw. A builder's field must stand
 * above the list, because static fields are initialised in the order of the text and a later one
 * would enter as null.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.RuleBook;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>
/// What projectiles can be made of. No weapon type is coded anywhere: a weapon is the sum of the traits that its rules name. To add a
/// trait, write its builder here and put it in its place in <see cref="All"/>.
/// </summary>
internal static class ProjectileBuilders
{
    private const float Negligible = 0.00001f;

    /// <summary>
    /// The weapon itself serves as the row: it only has to be non-null when the predicting client
    /// is the owner.
    /// </summary>
    private static readonly IProjectileBuilder PredictionBuilder =
        Tag<PredictedClientTag>((_, weapon) => weapon.PredictedClientId == weapon.OwnerId ? weapon.Weapon : null);

    /// <summary>
    /// At time 120, with the owner's simulation at tick 112, the projectile meets the world as it
    /// was 8 ticks ago. The owner must have a volatile avatar entry.
    /// </summary>
    private static readonly IProjectileBuilder TimeTravelBuilder = new ComponentBuilder<WorldState.Weapon, ProjectileTimeTravel>(
        (_, weapon) => weapon.IsServer ? weapon.Weapon : null,
        (gs, weapon, _, _) => new() { TickDelta = gs.Time - gs.WorldState.AvatarVolatile[weapon.OwnerId]!.PlayerSimulationTick });

    /// <summary>
    /// The absolute value lets projectiles that slow down through as well; only an acceleration
    /// near zero goes without the component.
    /// </summary>
    private static readonly IProjectileBuilder AccelerationBuilder = FromRules(
        rules => rules.DropTeamProjectileAcceleration,
        row => new ProjectileAcceleration
        {
            Acceleration = row.ProjectileAcceleration,
            MaxSpeed = row.ProjectileSpeedMax,
            MinSpeed = row.ProjectileSpeedMin,
        },
        when: row => MathF.Abs(row.ProjectileAcceleration) > Negligible);

    /// <summary>
    /// The perk row makes the trait apply to the weapon, but the modifiers decide for each shot. A
    /// null here leaves that shot without the marker. A weapon with this perk must have modifiers.
    /// </summary>
    private static readonly IProjectileBuilder EmpowerBuilder = new ComponentBuilder<DropTeamEmpoweredShotPerk, ProjectileEmpowered>(
        (gs, weapon) => gs.RuleBook.DropTeamEmpoweredShotPerk[weapon.DropTeamWeaponId],
        (_, weapon, _, _) => weapon.Mods!.IsEmpowered ? default(ProjectileEmpowered) : null);

    /// <summary>
    /// Only the mode comes from the rules; the count of bounces and the tick of the last one start
    /// at 0.
    /// </summary>
    private static readonly IProjectileBuilder BounceBuilder = FromRules(
        rules => rules.DropTeamProjectileBounce,
        row => new ProjectileBounce { Mode = row.BounceOffAnySurface ? BounceMode.AnySurface : BounceMode.GeometryOnly });

    /// <summary>
    /// The speed reached so far is the upper bound, with the owner's multiplier and the lift of a
    /// ballistic aim in it. With a minimum of 1.5 and a speed of 2, each projectile draws its own
    /// value between them.
    /// </summary>
    private static readonly IProjectileBuilder VariableSpeedBuilder = new ChangeBuilder<DropTeamProjectileVarSpeed>(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileVarSpeed[weapon.DropTeamWeaponId],
        (gs, row, ref projectile) => projectile.Speed = gs.Random!.Shots.Range(row.MinProjectileSpeed, projectile.Speed));

    /// <summary>
    /// Starts with the point aimed at, not yet locked on an enemy. The weapon's shot entry must
    /// therefore exist when this runs.
    /// </summary>
    private static readonly IProjectileBuilder FollowBuilder = new ComponentBuilder<DropTeamProjectileFollow, ProjectileFollow>(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileFollow[weapon.DropTeamWeaponId],
        (gs, weapon, _, _) => new() { TargetLocation = gs.WorldState.WeaponShot[weapon.WeaponId]!.TargetPosition });

    /// <summary>
    /// A row that isn't enabled by default counts as no row. Otherwise each projectile draws its
    /// own oscillation, on server and client alike.
    /// </summary>
    private static readonly IProjectileBuilder OscillationBuilder =
        new ComponentBuilder<DropTeamProjectileOscillation, ProjectileOscillation>(
            (gs, weapon) =>
                gs.RuleBook.DropTeamProjectileOscillation[weapon.DropTeamWeaponId] is { EnabledByDefault: true } row ? row : null,
            (gs, _, _, _) => ProjectileOscillationEx.Create(gs.Random!.Shots));

    /// <summary>
    /// The row only switches the marker on; none of its values are copied into the component.
    /// </summary>
    private static readonly IProjectileBuilder MineBuilder =
        Tag<ProjectileMineOnHit>((gs, weapon) => gs.RuleBook.DropTeamMineOnCollision[weapon.DropTeamWeaponId]);

    /// <summary>
    /// Clients get this component too. For weapons whose damage grows with charge,
    /// DamageModifierBuilder comes later in the list and replaces it on the server.
    /// </summary>
    private static readonly IProjectileBuilder SingleTargetDamageBuilder = FromRules(
        rules => rules.DropTeamProjectileDirectDamage,
        row => new SingleTargetDamage { Damage = row.Damage, DamageTypeIndex = row.DamageTypeIndex },
        when: row => row.Damage > 0);

    /// <summary>
    /// Only the server's projectiles carry this damage; on a client the lookup yields null and the
    /// trait doesn't apply.
    /// </summary>
    private static readonly IProjectileBuilder SphereDamageBuilder = FromRules(
        rules => rules.DropTeamFlamethrower,
        row => new SphereDamageConstant { Radius = row.HitRadius, Damage = row.Damage, DamageTypeIndex = row.DamageTypeIndex },
        onlyOnServer: true);

    /// <summary>An explosion where the projectile stops: the simple kind when centre and border hurt alike.</summary>
    private static readonly IProjectileBuilder SphereDamageOnHandledBuilder = new CombinedBuilder(
        new ComponentBuilder<DropTeamProjectileExplosive, SphereDamageOnStop>(
            (gs, weapon) => Explosive(gs, weapon) is { } row && IsUniform(row) ? row : null,
            (gs, weapon, row, _) => new()
            {
                Radius = ExplosionRadius(gs, weapon, row),
                Damage = row.ExplosionDamageInCenter,
                DamageTypeIndex = row.ExplosionDamageTypeIndex,
            }),
        new ComponentBuilder<DropTeamProjectileExplosive, SphereVariableDamageOnStop>(
            (gs, weapon) => Explosive(gs, weapon) is { } row && !IsUniform(row) ? row : null,
            (gs, weapon, row, _) => new()
            {
                Radius = ExplosionRadius(gs, weapon, row),
                DamageInCenter = row.ExplosionDamageInCenter,
                DamageAtBorder = row.ExplosionDamageAtBorder,
                DamageTypeIndex = row.ExplosionDamageTypeIndex,
            }));

    /// <summary>
    /// Reads the table directly and not through Explosive, so the projectile also stops near an
    /// enemy on clients, where no explosion damage is attached. A radius of 0 means that it doesn't
    /// react to nearness.
    /// </summary>
    private static readonly IProjectileBuilder StopOnTouchBuilder = FromRules(
        rules => rules.DropTeamProjectileExplosive,
        row => new StopOnTouch { Radius = row.DetonationRadius },
        when: row => row.DetonationRadius > float.Epsilon);

    /// <summary>
    /// Shortens the flight at random, with the lifespan so far as the upper bound. That lifespan
    /// already contains the range modifiers: with a minimum of 20 and 30 ticks left, the draw lies
    /// between 20 and 30.
    /// </summary>
    private static readonly IProjectileBuilder FlakBuilder = new ChangeBuilder<DropTeamProjectileVarLifetime>(
        (gs, weapon) => gs.RuleBook.DropTeamProjectileVarLifetime[weapon.DropTeamWeaponId],
        (gs, row, ref projectile) =>
            projectile.RemainingLifespan = gs.Random!.Shots.Range(row.MinProjectileLifetimeTicks, projectile.RemainingLifespan));

    /// <summary>
    /// The tail starts where the head is, at the muzzle, so the lance has no length at first; the
    /// position must have been set before. The damage part exists on the server alone, and its tick
    /// of 0 lets the lance hurt from the start.
    /// </summary>
    private static readonly IProjectileBuilder PlasmaLanceBuilder = new CombinedBuilder(
        new ComponentBuilder<DropTeamPlasmaLance, PlasmaLance>(
            (gs, weapon) => gs.RuleBook.DropTeamPlasmaLance[weapon.DropTeamWeaponId],
            (_, _, row, projectile) => new() { TailPosition = projectile.Position, TailSpeed = row.TailSpeedMax }),
        FromRules(rules => rules.DropTeamPlasmaLance, _ => default(PlasmaLanceDamage), onlyOnServer: true));

    /// <summary>
    /// The period comes from the settings of the whole game and not from the weapon's row, so all
    /// these clouds share one rhythm.
    /// </summary>
    private static readonly IProjectileBuilder SprayBuilder = new ComponentBuilder<DropTeamSpraygun, SphereDamagePoison>(
        (gs, weapon) => weapon.IsServer ? gs.RuleBook.DropTeamSpraygun[weapon.DropTeamWeaponId] : null,
        (gs, _, row, _) => new()
        {
            PeriodTicks = SingletonUtils.GetGamePlaySettings(gs).PoisonCloudTickInterval,
            Radius = row.HitRadius,
            Damage = row.Damage,
            DamageTypeIndex = row.DamageTypeIndex,
        });

    /// <summary>
    /// Only the marker is set here, for whichever weapon has a row in this table.
    /// </summary>
    private static readonly IProjectileBuilder TeslaBuilder =
        Tag<Tesla>((gs, weapon) => gs.RuleBook.DropTeamTeslaGun[weapon.DropTeamWeaponId]);

    /// <summary>
    /// Both rows are needed: a mine row without a laser row gives null, so weapons that lay mines
    /// in another way don't get the beam's marker.
    /// </summary>
    private static readonly IProjectileBuilder LaserMineBuilder = Tag<LaserMine>((gs, weapon) =>
        gs.RuleBook.DropTeamLaser[weapon.DropTeamWeaponId] is null ? null : gs.RuleBook.DropTeamMine[weapon.DropTeamWeaponId]);

    /// <summary>
    /// Without charge the blade reaches as far as the muzzle, hence the nozzle offset as the least
    /// range. What isn't set here starts at zero, so the blade begins switched off and uncharged.
    /// Server and client both move the blade, but only the server holds its damage.
    /// </summary>
    private static readonly IProjectileBuilder SawBladeBuilder = new CombinedBuilder(
        new ComponentBuilder<DropTeamSawBlade, SawBlade>(
            (gs, weapon) => gs.RuleBook.DropTeamSawBlade[weapon.DropTeamWeaponId],
            (_, weapon, row, _) => new()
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
        FromRules(
            rules => rules.DropTeamSawBlade,
            row => new SawBladeDamage { MinMeleeDamage = row.MinMeleeDamage, MaxMeleeDamage = row.MaxMeleeDamage },
            onlyOnServer: true));

    /// <summary>
    /// The perk's row is only a switch here. Its values can be looked up later by the projectile's
    /// DropTeamId, which is the key used for this lookup.
    /// </summary>
    private static readonly IProjectileBuilder MineOnBounceBuilder =
        Tag<ProjectileMineOnBounce>((gs, weapon) => gs.RuleBook.DropTeamMineOnBouncePerk[weapon.DropTeamWeaponId]);

    private static readonly IProjectileBuilder RapidFireBuilder =
        Tag<ProjectileRapidFire>((gs, weapon) => gs.RuleBook.DropTeamRapidFirePerk[weapon.DropTeamWeaponId]);

    /// <summary>
    /// Marks the source of an infection; ProjectileInfection is another component, which no builder
    /// here adds.
    /// </summary>
    private static readonly IProjectileBuilder InfectionBuilder =
        Tag<ProjectileInfectionSource>((gs, weapon) => gs.RuleBook.DropTeamInfectionPerk[weapon.DropTeamWeaponId]);

    /// <summary>
    /// Weapons that gain stacks in another mode have a row in the same table, so the mode must be
    /// checked as well.
    /// </summary>
    private static readonly IProjectileBuilder WeaponHitStacksBuilder = FromRules(
        rules => rules.DropTeamWeaponStacks,
        row => new WeaponHitStack { StacksPerHit = row.HitMultiplier, TimeoutTicks = row.StacksTimeoutTicks },
        when: row => row.Mode == WeaponStackingMode.OnHit);

    /// <summary>
    /// The seed is drawn when the blade is made, on server and client alike, so that both hold the
    /// same one for a later throw. The perk is found under the weapon's rule-book id, which is why
    /// that id is stored as PerkId.
    /// </summary>
    private static readonly IProjectileBuilder SawBladeShotPerkBuilder = new ComponentBuilder<DropTeamSawBladeShotPerk, SawBladeShot>(
        (gs, weapon) => gs.RuleBook.DropTeamSawBladeShotPerk[weapon.DropTeamWeaponId],
        (gs, weapon, _, _) => new() { PerkId = weapon.DropTeamWeaponId, RandomSeed = gs.Random!.Shots.Range(0, 1000000) });

    /// <summary>
    /// All builders, 64 at most, in the order in which they work: a later one sees and may replace what an earlier one made.
    /// </summary>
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

    /// <summary>The plain case: the component copies the weapon's row.</summary>
    private static ComponentBuilder<TRow, TComponent> FromRules<TRow, TComponent>(
        Func<RuleBook.TableSet, Table<TRow>> table,
        Func<TRow, TComponent> component,
        Func<TRow, bool>? when = null,
        bool onlyOnServer = false)
        where TRow : class, IComponent, new()
        where TComponent : struct, Ecs.IComponentData =>
        new(
            (gs, weapon) => (weapon.IsServer || !onlyOnServer)
                && table(gs.RuleBook)[weapon.DropTeamWeaponId] is { } row
                && (when is null || when(row)) ? row : null,
            (_, _, row, _) => component(row));

    /// <summary>
    /// Takes any class as a row, since only its presence counts. That lets one helper serve lookups
    /// in tables of different row types.
    /// </summary>
    private static ComponentBuilder<object, TTag> Tag<TTag>(RowOf<object> rowOf)
        where TTag : struct, Ecs.IComponentData =>
        new(rowOf, (_, _, _, _) => default(TTag));

    /// <summary>
    /// Returns null on clients, which keeps both kinds of explosion damage off their projectiles.
    /// </summary>
    private static DropTeamProjectileExplosive? Explosive(GameState gs, in WeaponData weapon) =>
        weapon.IsServer ? gs.RuleBook.DropTeamProjectileExplosive[weapon.DropTeamWeaponId] : null;

    /// <summary>
    /// 40 and 40.5 count as alike, and the centre's damage then holds everywhere; 40 and 41 don't.
    /// The two explosion builders ask this with opposite signs, so a projectile gets exactly one
    /// kind.
    /// </summary>
    private static bool IsUniform(DropTeamProjectileExplosive row) =>
        MathF.Abs(row.ExplosionDamageInCenter - row.ExplosionDamageAtBorder) < 1;

    /// <summary>
    /// A radius of 4 with a multiplier of 1.25 gives 5; an owner without modifiers keeps the radius
    /// of the rules. The result is fixed at firing, so later changes to the owner's modifiers don't
    /// reach a projectile in flight.
    /// </summary>
    private static float ExplosionRadius(GameState gs, in WeaponData weapon, DropTeamProjectileExplosive row) =>
        row.ExplosionHitRadius * (gs.WorldState.EffectModifiers[weapon.OwnerId]?.ExplosionRadiusMultiplier ?? 1);
}
