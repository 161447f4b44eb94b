/*
 * Holds the behaviour of the ability kinds, each run against every ability but acting only where
 * the rule book has a row of its own rules for it. The base class makes that lookup and calls Act,
 * which checks the stage and then records hits, summons, moves the owner's rotation or sets
 * IsNextStageActivated. That flag is only a request: the stage step carries it out when it next
 * runs, and in the first stage it keeps a flag set here only for the kind TwoStagesAuto. Recorded
 * hits become damage and effects in the hit subsystems.
 */
using Engine;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>What one kind of ability does in its stages. An ability without this kind's rules is passed over.</summary>
public abstract class AbilityKindSystem<TRules>(Func<Common.RuleBook.TableSet, Table<TRules>> rules) : AbilitySubSystem
    where TRules : class, IComponent, new()
{
    /// <summary>
    /// Sealed so that a kind cannot skip the rules lookup; Act may rely on its rules being there.
    /// </summary>
    public sealed override void Execute(uint abilityId, Ability ability)
    {
        if (rules(State.RuleBook)[ability.RulesId] is { } own) Act(abilityId, ability, own);
    }

    protected abstract void Act(uint abilityId, Ability ability, TRules rules);

    /// <summary>
    /// Is 0 in the tick in which the stage begins, because the stage step stores the current time
    /// as its start.
    /// </summary>
    protected int Elapsed(Ability ability) => State.Time - ability.StageStartTick;

    /// <summary>A period of 0 comes only once, when the stage begins.</summary>
    protected bool IsPeriod(Ability ability, int periodTicks) =>
        periodTicks == 0 ? Elapsed(ability) == 0 : Elapsed(ability) % periodTicks == 0;

    /// <summary>
    /// The stage says when the hit counts: it is held back until the ability is in that stage. The
    /// row is returned so that the caller can add a delay or a multiplier, as the roar does.
    /// </summary>
    protected AbilityHit AddHit(uint abilityId, uint targetId, AbilityStage stage)
    {
        var hit = State.WorldState.AbilityHits.Insert(abilityId).Add();
        hit.TargetId = targetId;
        hit.Stage = stage;
        return hit;
    }

    protected void AddHits(uint abilityId, ReadOnlySpan<IInteractiveCollider> targets, AbilityStage stage)
    {
        foreach (var target in targets) AddHit(abilityId, target.EntityId, stage);
    }

    /// <summary>From the initial value by equal steps to the final one.</summary>
    protected static float Grow(float initial, float final, float perTick, int ticks)
    {
        var value = initial + perTick * ticks;
        // The sign of the step picks the bound: from 2 by 0.5 to 5, 4 ticks give 4, and 10 ticks
        // give 5 instead of 7. A step of 0 yields the larger of the two ends.
        return perTick > 0 ? MathF.Min(value, final) : MathF.Max(value, final);
    }
}

/// <summary>Snaps at the nearest enemy in front; the bite itself lands in the second stage.</summary>
public sealed class BiteAbilitySystem(IAbilityPhysics physics)
    : AbilityKindSystem<Common.RuleBook.BiteAbilityRules>(book => book.BiteAbilityRules)
{
    public override bool IsPredicted => true;

    /// <summary>How far and how wide, in degrees, the bite reaches in a tick of its first stage.</summary>
    public static (float Radius, float Sector) GetRadiusAndSector(int tick, Ability ability, Common.RuleBook.BiteAbilityRules rules)
    {
        var ticks = tick - ability.StageStartTick;
        return (
            Grow(rules.InitialHitRadius, rules.FinalHitRadius, rules.HitRadiusChangePerTick, ticks),
            Grow(rules.InitialHitSector, rules.FinalHitSector, rules.HitSectorChangePerTick, ticks));
    }

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.BiteAbilityRules rules)
    {
        if (ability.Stage != AbilityStage.FirstStage) return;
        var (radius, sector) = GetRadiusAndSector(State.Time, ability, rules);
        var target = physics.FindClosestEnemyInSector(State, ability.AvatarId, radius, sector);
        // Recorded for the second stage, so it lies in the table through the second charge and
        // lands only after it.
        if (target is not null) AddHit(abilityId, target.EntityId, AbilityStage.SecondStage);
        // Writing the flag in both cases keeps the search going, with a reach that changes by the
        // tick, until a target is found or the stage times out into cooldown.
        ability.IsNextStageActivated = target is not null;
    }
}

/// <summary>
/// Strikes once, in the tick in which the first stage begins; enemies who step into the sector
/// later in the stage are not hit.
/// </summary>
public sealed class TailSweepAbilitySystem(IAbilityPhysics physics)
    : AbilityKindSystem<Common.RuleBook.TailSweepAbilityRules>(book => book.TailSweepAbilityRules)
{
    public override bool IsPredicted => true;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.TailSweepAbilityRules rules)
    {
        if (ability.Stage == AbilityStage.FirstStage && Elapsed(ability) == 0)
            AddHits(abilityId, physics.FindEnemiesInSector(State, ability.AvatarId, rules.HitRadius, rules.HitSector), ability.Stage);
    }
}

/// <summary>
/// Hits around its owner at intervals, with a radius for each stage. Elapsed time restarts with the
/// stage, so a period of 30 strikes at ticks 0, 30 and 60 of the first stage and again at tick 0 of
/// the second.
/// </summary>
public sealed class PeriodicSphereHitAbilitySystem(IAbilityPhysics physics)
    : AbilityKindSystem<Common.RuleBook.PeriodicSphereHitAbilityRules>(book => book.PeriodicSphereHitAbilityRules)
{
    public override bool IsPredicted => false;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.PeriodicSphereHitAbilityRules rules)
    {
        if (ability.Stage is not (AbilityStage.FirstStage or AbilityStage.SecondStage) || !IsPeriod(ability, rules.PeriodTicks)) return;
        var radius = ability.Stage == AbilityStage.FirstStage ? rules.FirstStageRadius : rules.SecondStageRadius;
        AddHits(abilityId, physics.FindEnemiesInSphere(State, ability.AvatarId, radius), ability.Stage);
    }
}

/// <summary>
/// Strikes in every tick of the first stage, so the length of that stage decides how often an enemy
/// who stays within the radius is hit.
/// </summary>
public sealed class NovaAbilitySystem(IAbilityPhysics physics)
    : AbilityKindSystem<Common.RuleBook.NovaAbilityRules>(book => book.NovaAbilityRules)
{
    public override bool IsPredicted => false;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.NovaAbilityRules rules)
    {
        if (ability.Stage == AbilityStage.FirstStage)
            AddHits(abilityId, physics.FindEnemiesInSphere(State, ability.AvatarId, rules.HitRadius), ability.Stage);
    }
}

/// <summary>Waves of sound: who stands farther away is reached later and hurt less.</summary>
public sealed class RoarAbilitySystem(IAbilityPhysics physics)
    : AbilityKindSystem<Common.RuleBook.RoarAbilityRules>(book => book.RoarAbilityRules)
{
    public override bool IsPredicted => false;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.RoarAbilityRules rules)
    {
        if (ability.Stage != AbilityStage.FirstStage || !IsPeriod(ability, rules.WaveIntervalTicks)) return;
        // Each wave searches anew with the radius reached by then, so a later wave can find
        // enemies that an earlier one did not.
        var radius = MathF.Min(rules.InitialHitRadius + rules.RadiusGrowthPerTick * Elapsed(ability), rules.FinalHitRadius);
        var full = radius * rules.FullEffectRangeThreshold;
        var origin = State.WorldState.CTransform[ability.AvatarId]!.Position;
        foreach (var target in physics.FindEnemiesInSector(State, ability.AvatarId, radius, rules.HitSector))
        {
            if (State.WorldState.CTransform[target.EntityId] is not { } place) continue;
            var distance = MathF.Sqrt(Vectors.HorizontalDistanceSquared(origin, place.Position));
            var hit = AddHit(abilityId, target.EntityId, ability.Stage);
            // A hit at distance 12 with waves of 4 per tick arrives 3 ticks later.
            hit.DelayTicks = Numbers.ToInt32(distance / rules.WaveDistancePerTick);

            // A large body is reached while its middle is still beyond the radius: that is the farthest there is.
            var beyond = MathF.Min(distance, radius) - full;
            // Full strength up to the inner range, then a linear drop. With radius 10, threshold
            // 0.5 and reduction 0.4, distance 8 lies 3 beyond the inner 5 and gives 1 - 3 * 0.4 /
            // 5 = 0.76; the edge gives 0.6. A threshold of 1 leaves nothing beyond, so the
            // division by zero is not reached.
            if (beyond > 0) hit.DamageMultiplier = 1 - beyond * rules.MaxRangeEffectReduction / (radius - full);
        }
    }
}

/// <summary>Whoever shoots gives up being invisible.</summary>
public sealed class InvisibilitySubSystem()
    : AbilityKindSystem<Common.RuleBook.InvisibilityAbilityRules>(book => book.InvisibilityAbilityRules)
{
    public override bool IsPredicted => false;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.InvisibilityAbilityRules rules)
    {
        // Only a disclosure since the stage began counts, its first tick included; an older one
        // must not end the invisibility at once.
        if (ability.Stage == AbilityStage.FirstStage
            && State.WorldState.AvatarVolatile[ability.AvatarId]!.LastDisclosureTick >= ability.StageStartTick)
        {
            ability.IsNextStageActivated = true;
        }
    }
}

/// <summary>
/// Creates the summon only in the first tick of the first stage, so one use brings one call however
/// long the stage lasts.
/// </summary>
public sealed class SummonAbilitySystem(ISummonBuilder summons)
    : AbilityKindSystem<Common.RuleBook.SummonAbilityRules>(book => book.SummonAbilityRules)
{
    public override bool IsPredicted => false;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.SummonAbilityRules rules)
    {
        if (ability.Stage == AbilityStage.FirstStage && Elapsed(ability) == 0) summons.Create(State, ability.AvatarId, rules.SummonRulesId);
    }
}

/// <summary>A charge goes on until something stops it.</summary>
public sealed class ChargeAbilitySystem() : AbilityKindSystem<Common.RuleBook.ChargeAbilityRules>(book => book.ChargeAbilityRules)
{
    public override bool IsPredicted => true;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.ChargeAbilityRules rules)
    {
        if (ability.Stage != AbilityStage.FirstStage || State.WorldState.ChargeAbility[abilityId] is not { } charge) return;
        // In the last tick of the stage the flag has to be set, or the stage step would time the
        // charge out into cooldown and skip the second stage.
        if (State.Time == ability.StageEndTick)
        {
            ability.IsNextStageActivated = true;
            return;
        }

        // One tick that is fast enough wipes the count, so only slow ticks in a row can end the
        // charge.
        if (State.WorldState.Movement[ability.AvatarId]!.TravelledDistance >= rules.MinSpeedPerTickThreshold)
        {
            charge.LowSpeedDurationTicks = 0;
            return;
        }

        // With a limit of 3 ticks, the count goes to 1 and 2; the third slow tick sets it back to
        // 0 and asks for the next stage.
        var slowTicks = charge.LowSpeedDurationTicks + 1;
        var hasStopped = slowTicks >= rules.SpeedBelowThresholdDurationTicks;
        charge.LowSpeedDurationTicks = hasStopped ? 0 : slowTicks;
        if (hasStopped) ability.IsNextStageActivated = true;
    }
}

/// <summary>Turns the creature to the place it looks at and carries it there, or into the first enemy on the way.</summary>
public sealed class BlinkAbilitySystem(IAbilityPhysics physics)
    : AbilityKindSystem<Common.RuleBook.BlinkAbilityRules>(book => book.BlinkAbilityRules)
{
    public override bool IsPredicted => true;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.BlinkAbilityRules rules)
    {
        if (ability.Stage is not (AbilityStage.FirstStageCharge or AbilityStage.FirstStage)) return;
        if (State.WorldState.BlinkAbility[abilityId] is not { } blink) return;
        var transform = State.WorldState.CTransform[ability.AvatarId]!;
        // The goal is fixed once, when the charge begins; looking elsewhere afterwards does not
        // change it.
        if (ability.Stage == AbilityStage.FirstStageCharge && Elapsed(ability) == 0) Aim(ability, blink, transform, rules);
        // Runs in the aiming tick too, so a rotation of 6 ticks aimed at tick 100 turns in ticks
        // 100 to 105. It may go on into the first stage if the charge is shorter.
        if (State.Time < blink.EndRotationTick) transform.Rotation *= Rotations.Yaw(blink.RotationPerTick);
        if (ability.Stage == AbilityStage.FirstStage && HasArrived(ability, blink, rules))
        {
            blink.RemainingDistance = 0;
            ability.IsNextStageActivated = true;
        }
    }

    /// <summary>
    /// Fixes the distance still to go and the turn per tick. Heights are left out, so that the
    /// goal's elevation neither lengthens the way nor tilts the creature.
    /// </summary>
    private void Aim(Ability ability, BlinkAbility blink, CTransform transform, Common.RuleBook.BlinkAbilityRules rules)
    {
        physics.RaycastLookPoint<AcceptAll>(State, ability.AvatarId, rules.MaxDistance, LayerIds.TharnAndGeometry, out var hit);
        var way = (hit.Point - transform.Position) with { Y = 0 };
        blink.RemainingDistance = way.Length();
        blink.EndRotationTick = State.Time + rules.RotationDurationTicks;
        blink.RotationPerTick = 0;
        // A way this short has no usable direction, and a duration of 0 would divide by zero; in
        // both cases the turn stays 0 and the creature keeps its facing.
        if (blink.RemainingDistance < 0.01f || rules.RotationDurationTicks == 0) return;
        var forward = Rotations.Forward(transform.Rotation) with { Y = 0 };
        // The sign of the vertical part of the cross product of forward and way tells the side:
        // facing (0, 0, 1) with the goal at (1, 0, 0) gives 1. Straight ahead or behind gives 0,
        // which counts as 1.
        var side = way.X * forward.Z - way.Z * forward.X >= 0 ? 1 : -1;
        blink.RotationPerTick = side * Vectors.Angle(way, forward) / rules.RotationDurationTicks;
    }

    /// <summary>
    /// Takes this tick's horizontal movement off the remaining distance, so it must run only once
    /// per tick. The last tick of the stage counts as arrival, which leads to the second stage
    /// instead of a time-out.
    /// </summary>
    private bool HasArrived(Ability ability, BlinkAbility blink, Common.RuleBook.BlinkAbilityRules rules)
    {
        if (State.Time == ability.StageEndTick) return true;
        blink.RemainingDistance -= (State.WorldState.Movement[ability.AvatarId]!.VelocityPerTick with { Y = 0 }).Length();
        return blink.RemainingDistance < 0 || physics.FindEnemiesInSphere(State, ability.AvatarId, rules.CollideRadius).Length > 0;
    }
}
