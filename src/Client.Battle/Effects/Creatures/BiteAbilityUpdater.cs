using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows on the ground how far the player's bite reaches while it opens, and whom it will meet.</summary>
public sealed class BiteAbilityUpdater : IDisposable
{
    private readonly SectorViewUpdater _sector;
    private readonly AbilityTargetUpdater _target;

    public BiteAbilityUpdater(SceneObject abilitySectorTemplate, SceneObject abilityTargetTemplate)
    {
        _sector = new SectorViewUpdater(abilitySectorTemplate);
        _sector.Init();
        _target = new AbilityTargetUpdater(abilityTargetTemplate);
        _target.Init();
    }

    public void PostUpdate(GameState gs, uint clientId)
    {
        foreach (var (_, ability) in gs.WorldState.Ability)
        {
            if (ability.AvatarId != clientId || ability.Stage != AbilityStage.FirstStage) continue;
            if (gs.RuleBook.BiteAbilityRules[ability.RulesId] is not { } rules || gs.WorldState.CTransform[clientId] is not { } place)
                continue;
            var (radius, sector) = BiteAbilitySystem.GetRadiusAndSector(gs.ClientTime, ability, rules);
            _sector.ShowSector(radius, sector, place);
            var pace = (gs.WorldState.Movement[clientId]?.VelocityPerTick ?? default) with { Y = 0 };
            var way = pace.Length() * MathF.Max(ability.StageEndTick - gs.ClientTime, 0);
            _target.ShowTarget(gs, FindNearest(gs, clientId, place, radius + way, sector));
            return;
        }

        Deactivate();
    }

    /// <summary>When the player no longer plays.</summary>
    public void Deactivate()
    {
        _sector.HideSector();
        _target.HideTargets();
    }

    public void Dispose()
    {
        _sector.Dispose();
        _target.Dispose();
    }

    /// <summary>0 where the bite would meet nobody whom the player sees.</summary>
    /// <param name="reach">With the way that the creature still runs before it snaps.</param>
    private static uint FindNearest(GameState gs, uint clientId, CTransform own, float reach, float sector)
    {
        var (nearest, least) = (0u, reach * reach);
        var ahead = Rotations.Forward(own.Rotation) with { Y = 0 };
        foreach (var id in gs.WorldState.Avatar.Ids)
        {
            if (gs.WorldState.CTransform[id] is not { } place || gs.WorldState.Dead[id] is not null) continue;
            if (!AvatarHelpers.AreTeamsDifferent(gs, clientId, id) || !AvatarHelpers.IsVisible(gs, clientId, id)) continue;
            var way = (place.Position - own.Position) with { Y = 0 };
            if (way.LengthSquared() > least || MathF.Abs(Vectors.Angle(way, ahead)) > sector / 2) continue;
            (nearest, least) = (id, way.LengthSquared());
        }

        return nearest;
    }
}
