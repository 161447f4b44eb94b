/*
 * Looks on each PostUpdate for the player's own bite in its first stage and draws its sector at
 * the size reached by now, or hides the sector when there is none.
 */
using Engine;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;
using Tharn.Sim;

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
            if (ability.AvatarId != clientId || ability.Stage != AbilityStage.FirstStage || gs.RuleBook.BiteAbilityRules[ability.RulesId] is not { } rules) continue;
            // Without a place there is nothing to draw at; leaving the loop leads to Deactivate.
            if (gs.WorldState.CTransform[clientId] is not { } place) break;
            var ticks = gs.ClientTime - ability.StageStartTick;
            _sector.ShowSector(
                Grow(rules.InitialHitRadius, rules.FinalHitRadius, rules.HitRadiusChangePerTick, ticks),
                Grow(rules.InitialHitSector, rules.FinalHitSector, rules.HitSectorChangePerTick, ticks), place);
            // The first match wins, and returning here keeps the sector from being hidden below.
            return;
        }

        Deactivate();
    }

    /// <summary>When the player no longer plays.</summary>
    public void Deactivate() => _sector.HideSector();

    public void Dispose() => _sector.Dispose();

    /// <summary>
    /// Stops at the final size: from 2 to 5 by 0.5, 4 ticks give 4 and 10 ticks give 5, not 7.
    /// Ordering the bounds lets a value shrink too, as Math.Clamp throws when the minimum is above
    /// the maximum.
    /// </summary>
    private static float Grow(float from, float to, float change, int ticks) =>
        Math.Clamp(from + (change * ticks), MathF.Min(from, to), MathF.Max(from, to));
}
