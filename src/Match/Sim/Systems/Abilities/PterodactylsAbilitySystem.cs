/*
 * Moves a swarm along a straight line over the owner and hits enemies below it at intervals. Act
 * creates the SwarmTransform on the first tick it sees the charge or first stage, moves it only
 * during the first stage and deletes it in any other stage. Create fixes both ends of the line,
 * and Strike gathers enemies in a box around the current position, then drops the covered ones
 * before it adds hits.
 */
using Engine;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>A swarm flies over the owner along the line of sight and strikes what stands under the open sky.</summary>
public sealed class PterodactylsAbilitySystem(ITharnWorld world)
    : AbilityKindSystem<Common.RuleBook.PterodactylsAbilityRules>(book => book.PterodactylsAbilityRules)
{
    private const float Height = 100;
    /// <summary>
    /// ShieldWall is a layer number and has to be shifted into a bit, while TharnMask is already a
    /// mask.
    /// </summary>
    private const int StrikeMask = (1 << LayerIds.ShieldWall) | LayerIds.TharnMask;
    private readonly List<IInteractiveCollider> _candidates = new(32);

    public override bool IsPredicted => false;

    protected override void Act(uint abilityId, Ability ability, Common.RuleBook.PterodactylsAbilityRules rules)
    {
        if (ability.Stage is not (AbilityStage.FirstStageCharge or AbilityStage.FirstStage))
        {
            State.WorldState.SwarmTransform.Delete(abilityId);
            return;
        }

        // The line is laid once, normally while charging, so the owner can walk or turn afterwards
        // without bending the flight.
        var swarm = State.WorldState.SwarmTransform[abilityId] ?? Create(abilityId, ability, rules);
        if (ability.Stage != AbilityStage.FirstStage) return;
        var duration = ability.StageEndTick - ability.StageStartTick;
        // With 15 of 60 ticks elapsed the swarm is a quarter of the way along. A stage without
        // length puts it at the end instead of dividing by zero.
        swarm.Position = Vector2.Lerp(swarm.From, swarm.To, duration > 0 ? (float)Elapsed(ability) / duration : 1);
        if (IsPeriod(ability, rules.PeriodTicks)) Strike(abilityId, ability, swarm, rules.HitRadius);
    }

    private SwarmTransform Create(uint abilityId, Ability ability, Common.RuleBook.PterodactylsAbilityRules rules)
    {
        var owner = State.WorldState.CTransform[ability.AvatarId]!.Position;
        var look = State.WorldState.Input[ability.AvatarId]!.LookPoint - owner;
        // The owner stands in the middle of the line: at X 10, looking along X with a FlyDistance
        // of 40, the swarm flies from -10 to 30. Height is ignored.
        var half = Vectors.Normalize(new Vector2(look.X, look.Z)) * rules.FlyDistance / 2;
        var middle = new Vector2(owner.X, owner.Z);
        return State.WorldState[abilityId]!.AddSwarmTransform(middle - half, middle + half);
    }

    private void Strike(uint abilityId, Ability ability, SwarmTransform swarm, float radius)
    {
        var way = swarm.To - swarm.From;
        // A line without length has no direction to look along, so the box then stays unrotated.
        var rotation = way.LengthSquared() > 0 ? Rotations.Look(new Vector3(way.X, 0, way.Y)) : Quaternion.Identity;
        var teamId = State.WorldState.TeamRef[ability.AvatarId]!.TeamId;
        _candidates.Clear();
        foreach (var found in world.OverlapBox(
                     new Vector3(swarm.Position.X, 0, swarm.Position.Y), new Vector3(radius, Height, radius), rotation, StrikeMask))
        {
            // Entities without a TeamRef are passed over, as are the owner and its team.
            if (found is IInteractiveCollider target && target.EntityId != ability.AvatarId
                && State.WorldState.TeamRef[target.EntityId] is { } team && team.TeamId != teamId)
            {
                _candidates.Add(target);
            }
        }

        foreach (var target in _candidates)
        {
            // Under a roof one is safe.
            var above = target.Center + Height * Vector3.UnitY;
            // The ray falls from Height above the target's centre down to that centre. Meeting
            // nothing, or the target itself first, counts as open sky.
            var isCovered = PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
                world, State, ability.AvatarId, above, -Vector3.UnitY, Height, LayerIds.GeometryShieldsAndWallsMask, out var hit)
                && hit.GameplayObject != target;
            if (!isCovered) AddHit(abilityId, target.EntityId, ability.Stage);
        }
    }
}
