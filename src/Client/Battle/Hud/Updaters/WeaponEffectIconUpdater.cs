/*
 * Keeps one status icon while the player has a weapon effect and a stack count other than 0,
 * filled by the progress towards the next activation. Update makes it through Create on first need
 * and drops it when either is gone, so a later return looks the picture up again.
 */
using Client.Screens;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle.Hud;

/// <summary>Shows how near the player's hits have brought the weapon's next effect.</summary>
internal sealed class WeaponEffectIconUpdater(ITharnDb tharnDb, IStatusBar statusBar)
{
    private IStatusEffect? _icon;

    public void Update(GameState state, uint clientId)
    {
        if (state.WorldState.WeaponEffect[clientId] is not { } effect
            || state.WorldState.WeaponStacks[clientId] is not { Stacks: not 0 } stacks)
        {
            _icon?.Dispose();
            _icon = null;
            return;
        }

        _icon ??= Create(state, clientId);
        var needed = effect.NextActivationStacks - effect.LastActivationStacks;
        // With the last activation at 4 and the next at 8, 6 stacks fill (6 - 4) / 4 = 0.5. Equal
        // bounds show a full icon instead of dividing by zero.
        _icon.Update(needed == 0 ? 1 : (stacks.Stacks - effect.LastActivationStacks) / (float)needed);
    }

    private IStatusEffect Create(GameState state, uint clientId)
    {
        var member = state.RuleBook.DropTeamMember[state.WorldState.Avatar[clientId]?.SelectedDropTeamMemberId ?? 0];
        var weapon = member is null ? null : tharnDb.GetWeaponSettings(member.TharnDbId);
        return statusBar.CreateStatusEffect(weapon?.UiSettings?.WeaponStackingEffectIcon, StatusEffectStyle.Buff);
    }
}
