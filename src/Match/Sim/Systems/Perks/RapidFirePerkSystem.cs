using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Whoever keeps hitting shoots faster and farther, stage by stage. The projectiles count the hits.</summary>
public sealed class RapidFirePerkSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (avatarId, perk) in gs.WorldState.RapidFirePerk) Apply(gs, avatarId, perk, movesOn: true);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        foreach (var (avatarId, perk) in gs.WorldState.RapidFirePerk) Apply(gs, avatarId, perk, movesOn: avatarId == clientId);
    }

    private static void Apply(GameState gs, uint avatarId, RapidFirePerk perk, bool movesOn)
    {
        if (gs.RuleBook.DropTeamRapidFirePerk[gs.WorldState.Avatar[avatarId]!.SelectedDropTeamMemberId] is not { } rules) return;
        if (movesOn && gs.Time >= perk.NextStageTick)
        {
            var change = perk.HitCount == rules.HitCountThreshold ? 1 : -1;
            perk.Stage = Math.Clamp(perk.Stage + change, 0, rules.MaxStageCount);
            perk.HitCount = 0;
            perk.NextStageTick += rules.StageDurationTicks;
        }

        if (gs.WorldState.EffectModifiers[avatarId] is not { } mods) return;
        mods.AttackRangeIncreaseFlat += rules.RangePerStage * perk.Stage;
        mods.AttackCooldownReductionFlat += rules.CooldownTicksPerStage * perk.Stage;
    }
}
