using Tharn.Common;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Gives the player of a <see cref="RehearsedFight"/> a team to choose from, with abilities and prices.</summary>
public static class RehearsedTeam
{
    private const uint FirstMember = 400;
    private const uint FirstAbility = 440;

    /// <param name="TharnDbId">The creature's number in the content.</param>
    /// <param name="Price">In tokens; it falls to the least over <paramref name="Seconds"/>.</param>
    public readonly record struct Member(int TharnDbId, int Level, int Power, int Price, int Seconds, params int[] Abilities);

    /// <summary>The first member is the one that the player plays.</summary>
    public static void AddTeam(this RehearsedFight fight, params ReadOnlySpan<Member> members)
    {
        var (state, player) = (fight.State, fight.State.WorldState[RehearsedFight.ClientId]!);
        var spawns = player.AddTokenSpawnDataList();
        var ability = FirstAbility;
        for (var index = 0; index < members.Length; index++)
        {
            var member = members[index];
            var entity = state.RuleBook.CreateEntity(FirstMember + (uint)index);
            var row = entity.AddDropTeamMember();
            (row.AvatarId, row.TharnDbId, row.DropTeamSlotIndex) = (RehearsedFight.ClientId, member.TharnDbId, index);
            (row.Level, row.Power, row.TharnGrade) = (member.Level, member.Power, member.Level / 10);
            entity.AddDropTeamMemberDetails();
            entity.AddDropTeamMemberTokens().MinSpawnPrice = member.Seconds > 0 ? 0 : member.Price;
            var timer = entity.AddDropTeamSpawnPriceTimers().Add();
            (timer.MaxSpawnPrice, timer.TimerDurationTicks) = (member.Price, Math.Max(member.Seconds * GameState.Hz, 1));
            spawns.Add().MinPriceTick = state.Time + (member.Seconds * GameState.Hz);
            var descriptions = entity.AddDropTeamAbilityDescriptions();
            for (var input = 0; input < member.Abilities.Length; input++, ability++)
            {
                var description = descriptions.Add();
                (description.MetaState, description.Rarity, description.RulesId) = (AbilityMetaState.Active, 2, ability);
                var rules = state.RuleBook.CreateEntity(ability).AddAbilityRules();
                (rules.DbId, rules.Kind) = (member.Abilities[input], AbilityKind.SingleStage);
                if (index > 0) continue;
                var own = state.WorldState.CreateEntity(ability).AddAbility();
                (own.AvatarId, own.InputIndex, own.RulesId) = (RehearsedFight.ClientId, input, ability);
            }
        }

        state.WorldState.Avatar[RehearsedFight.ClientId]!.SelectedDropTeamMemberId = FirstMember;
    }

    /// <summary>Puts one of the player's abilities into a stage that lasts from before until later.</summary>
    public static void SetAbility(this RehearsedFight fight, int input, AbilityStage stage, int ticksBefore = 0, int ticksLeft = 0)
    {
        foreach (var (_, ability) in fight.State.WorldState.Ability)
        {
            if (ability.InputIndex != input) continue;
            ability.Stage = stage;
            (ability.StageStartTick, ability.StageEndTick) = (fight.State.ClientTime - ticksBefore, fight.State.ClientTime + ticksLeft);
        }
    }
}
