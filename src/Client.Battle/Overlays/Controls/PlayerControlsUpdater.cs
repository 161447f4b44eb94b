using Tharn.Common.RuleBook;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Reads buttons and keys into the frame's input, and fits the buttons to the player's creature.</summary>
public sealed class PlayerControlsUpdater(IPlayerControlsWindow controlsWindow, KeyboardControls keyboardControls)
{
    private static readonly AbilityRules NoRules = new();

    /// <summary>A new life has no abilities yet while it enters, and the buttons would keep what the last one left.</summary>
    private (uint Member, int SpawnTick) _life;

    public void PreUpdate(ref Sample frame)
    {
        frame.FireButtonPressed = controlsWindow.Attack.IsPressed || keyboardControls.FireButtonPressed;
        frame.AbilityButtonPressedMask = controlsWindow.AbilityMask | keyboardControls.AbilityButtonPressedMask;
    }

    public void PostUpdate(GameState state, uint clientId)
    {
        CheckLife(state, clientId);
        Update(state, clientId);
    }

    public void Update(GameState state, uint clientId)
    {
        var buttons = controlsWindow.Abilities;
        var abilities = state.WorldState.Ability;
        for (var row = 0; row < abilities.Count; row++)
        {
            var ability = abilities.CmpAt(row);
            if (ability.AvatarId == clientId && ability.InputIndex < buttons.Count)
                buttons[ability.InputIndex].UpdateAbility(state, ability, state.ClientTime);
        }

        controlsWindow.Attack.Update(state.WorldState.EffectModifiers[clientId] is { SniperMode: true });
    }

    private void CheckLife(GameState state, uint clientId)
    {
        if (state.WorldState.Avatar[clientId] is not { SelectedDropTeamMemberId: not 0 and var member } avatar) return;
        if (_life == (member, avatar.LastSpawnTick)) return;
        _life = (member, avatar.LastSpawnTick);
        var buttons = controlsWindow.Abilities;
        var descriptions = state.RuleBook.DropTeamAbilityDescriptions[member];
        for (var index = 0; index < buttons.Count; index++)
        {
            if (descriptions is null || index >= descriptions.Count)
            {
                buttons[index].Disable();
                continue;
            }

            // What is locked has no rules in this match.
            var description = descriptions.CmpAt(index);
            buttons[index].InitAbility(description, state.RuleBook.AbilityRules[description.RulesId] ?? NoRules);
        }

        controlsWindow.Attack.Update(false);
    }
}
