using Common;
using Tharn.Common;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Names the keys of the abilities that the creature has, while an enemy is in range; done when one was used.</summary>
internal sealed class AbilityFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.Ability)
{
    protected override bool Applies(in Situation situation)
    {
        if (IsShown) services.Window.SetAbilityKeys(FindOpen(situation));
        return situation.HasEnemyInRange;
    }

    protected override bool IsDone(in Situation situation) => situation.HasUsedAbility;

    private static BitMask FindOpen(in Situation situation)
    {
        var open = default(BitMask);
        var member = situation.World.Avatar[situation.Model.ClientId]?.SelectedDropTeamMemberId ?? 0;
        var abilities = situation.Model.GameState.RuleBook.DropTeamAbilityDescriptions[member];
        for (var index = 0; index < abilities?.Count; index++) open[index] = abilities.CmpAt(index).MetaState == AbilityMetaState.Active;
        return open;
    }
}
