using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows how near the player's hits have brought the weapon's next effect.</summary>
internal sealed class WeaponEffectIconUpdater(ITharnDb tharnDb, IStatusBar statusBar)
    : SingleStatusUpdaterBase(statusBar, null, StatusEffectStyle.Buff)
{
    protected override bool IsActive(GameState state, uint clientId, int tick) =>
        state.WorldState.WeaponEffect[clientId] is not null && state.WorldState.WeaponStacks[clientId] is { Stacks: not 0 };

    protected override IStatusEffect Init(GameState state, uint clientId)
    {
        var member = state.RuleBook.DropTeamMember[state.WorldState.Avatar[clientId]?.SelectedDropTeamMemberId ?? 0];
        var weapon = member is null ? null : tharnDb.GetWeaponSettings(member.TharnDbId);
        return CreateIcon(weapon?.UiSettings?.WeaponStackingEffectIcon);
    }

    protected override void UpdateProgress(GameState state, uint clientId, int tick, IStatusEffect icon)
    {
        var (effect, stacks) = (state.WorldState.WeaponEffect[clientId]!, state.WorldState.WeaponStacks[clientId]!.Stacks);
        var needed = effect.NextActivationStacks - effect.LastActivationStacks;
        icon.Update(needed == 0 ? 1 : (stacks - effect.LastActivationStacks) / (float)needed);
    }
}
