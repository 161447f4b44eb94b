/*
 * Creates a summon at its owner's place and in its owner's team, and removes its components again.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

public sealed class SummonBuilder : ISummonBuilder
{
    public Entity Create(GameState gs, uint ownerId, uint summonRulesId)
    {
        var rules = gs.RuleBook.SummonRules[summonRulesId]!;
        var owner = gs.WorldState[ownerId]!;
        var place = owner.CTransform!;
        // Read before CreateEntity, so an owner without a team throws before a new entity exists.
        var teamId = owner.TeamRef!.TeamId;

        var entity = gs.WorldState.CreateEntity();
        var summon = entity.AddSummon();
        summon.OwnerId = ownerId;
        summon.RulesId = summonRulesId;
        // At tick 500 a lifetime of 300 ticks gives 800.
        summon.UnsummonTick = gs.Time + rules.LifetimeTicks;
        entity.AddCTransform(place.Position, place.Rotation);
        entity.AddTeamRef(teamId);
        // Without health in the rules there is no Health row, yet Destroy calls Delete on that
        // table either way.
        if (rules.Health > 0) entity.AddHealth(rules.Health, rules.Health);
        return entity;
    }

    public void Destroy(GameState gs, uint summonId)
    {
        gs.WorldState.Summon.Delete(summonId);
        gs.WorldState.CTransform.Delete(summonId);
        gs.WorldState.TeamRef.Delete(summonId);
        gs.WorldState.Health.Delete(summonId);

        // Its body has added that one.
        gs.WorldState.AimAssist.Delete(summonId);
    }
}
