using Engine;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows on the ground how far the player's bite reaches while it opens.</summary>
public sealed class BiteAbilityUpdater : IDisposable
{
    private readonly SectorViewUpdater _sector;

    public BiteAbilityUpdater(SceneObject abilitySectorTemplate)
    {
        _sector = new SectorViewUpdater(abilitySectorTemplate);
        _sector.Init();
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
            return;
        }

        Deactivate();
    }

    /// <summary>When the player no longer plays.</summary>
    public void Deactivate() => _sector.HideSector();

    public void Dispose() => _sector.Dispose();
}
