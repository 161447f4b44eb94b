using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

public static class ShootingHelper
{
    private const float UnknownRange = 50;

    public static float GetMaxShootDistance(GameState state, uint clientId)
    {
        foreach (var weapon in state.WorldState.Weapon.Values)
        {
            if (weapon.OwnerId == clientId) return state.RuleBook.DropTeamWeapon[weapon.StatsId]!.Range;
        }

        var member = state.RuleBook.DropTeamMember[state.WorldState.Avatar[clientId]!.SelectedDropTeamMemberId];
        Log.Error("Can't find tharn range for " + member?.TharnBalancePrefix);
        return UnknownRange;
    }

    /// <summary>The nearest enemy in reach and in sight; 0 where there is none.</summary>
    public static uint FindNearestTarget(GameState state, ITargetRegistry targets, uint clientId, float maxDistance)
    {
        var nearest = 0u;
        if (state.WorldState.CTransform[clientId] is not { } own || state.WorldState.TeamRef[clientId] is not { } team) return 0;
        foreach (var (id, health) in state.WorldState.Health)
        {
            if (health.CurrentHealth == 0 || state.WorldState.TeamRef[id] is not { } other || other.TeamId == team.TeamId) continue;
            if (state.WorldState.CTransform[id] is not { } place || state.WorldState.Summon[id] is not null) continue;
            if (!AvatarHelpers.IsVisible(state, clientId, id)) continue;
            var distance = Vector3.Distance(own.Position, GetAimPoint(state, targets, id, place));
            if (distance < maxDistance && targets.IsVisible(state, clientId, id)) (nearest, maxDistance) = (id, distance);
        }

        return nearest;
    }

    public static Vector3 GetAimPoint(GameState state, ITargetRegistry targets, uint id, CTransform place) =>
        targets.FindTarget(state, id, out _)?.Center ?? place.Position;
}
