using Engine;
using Tharn.Common;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>Shows what the player's hits did, over whom they hit.</summary>
public sealed class DamageNumbersUpdater(IDamageNumbersWindow window, ITargetRegistry targets, Camera camera)
{
    public void PostUpdate(GameStateModel model)
    {
        var state = model.GameState;
        foreach (var damage in model.NewOutgoingDamage)
        {
            if (damage.DamageTypeIndex < 0 || damage.DamageTypeIndex >= state.RuleBook.DamageType.Count) continue;
            var isShield = state.WorldState.Summon[damage.TargetId] is not null;
            window.CreateDamageGroup(damage.TargetId).AddDamage(damage, state.RuleBook.DamageType.CmpAt(damage.DamageTypeIndex), isShield);
        }

        var groups = window.DamageGroups;
        for (var index = 0; index < groups.Count; index++)
        {
            Place(groups[index], state);
            groups[index].Update();
        }

        window.CleanUpDamageGroups();
    }

    private void Place(IDamageNumberGroup group, Tharn.Sim.GameState state)
    {
        var target = targets.FindTarget(state, group.TargetId, out var type);
        if (target is not null && type == TargetType.TharnWeakSpot) target = target.Parent ?? target;
        if (target is not null) (group.Center, group.HasAccuratePosition) = (target.Center, true);
        // Of a fallen target it stays where that stood, also when the player turns to the next one.
        var place = group.HasAccuratePosition
            ? group.Center
            : state.WorldState.CTransform[group.TargetId]?.Position ?? state.WorldState.Dead[group.TargetId]?.Position;
        if (place is { } position) group.SetPosition(position, camera);
    }
}
