using Client.Screens;
using Tharn.Common.RuleBook;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Reads buttons and keys into the frame's input, and fits the buttons to the player's creature.</summary>
public sealed class PlayerControlsUpdater(IPlayerControlsWindow controlsWindow, KeyboardControls keyboardControls)
{
    private static readonly AbilityRules NoRules = new();

    private uint _lastDropTeamMemberId;

    public void PreUpdate(ref Sample frame)
    {
        frame.FireButtonPressed = controlsWindow.Attack.IsPressed || keyboardControls.FireButtonPressed;
        frame.AbilityButtonPressedMask = controlsWindow.AbilityMask | keyboardControls.AbilityButtonPressedMask;
    }

    public void PostUpdate(GameState state, uint clientId)
    {
        CheckTharn(state, clientId);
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

    private void CheckTharn(GameState state, uint clientId)
    {
        var member = state.WorldState.Avatar[clientId]?.SelectedDropTeamMemberId ?? 0;
        if (member == 0 || member == _lastDropTeamMemberId) return;
        _lastDropTeamMemberId = member;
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
