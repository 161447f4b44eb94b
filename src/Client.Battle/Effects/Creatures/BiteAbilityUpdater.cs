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
            _target.ShowTarget(gs, FindNearest(gs, clientId, place, radius, sector));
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
    private static uint FindNearest(GameState gs, uint clientId, CTransform own, float radius, float sector)
    {
        var (nearest, least) = (0u, radius * radius);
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
