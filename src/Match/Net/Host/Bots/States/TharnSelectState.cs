using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Sim;

namespace Tharn.Net.Bots.States;

/// <summary>Picks a creature that can be spawned now, and a tower of the own team to spawn at.</summary>
public sealed class TharnSelectState(BotStateFactory states) : BotState(states)
{
    private const int Period = 20;
    private readonly List<uint> _members = new(5);

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.Avatar[clientId]!.TharnInited)
        {
            NextState = States.CreateNewDecisionState(state);
            return;
        }

        if (state.Time % Period != 0) return;
        _members.Clear();
        foreach (var (memberId, member) in state.RuleBook.DropTeamMember)
        {
            if (member.AvatarId == clientId && CanSpawn(state, clientId, memberId, member)) _members.Add(memberId);
        }

        if (_members.Count == 0) return;
        var chosen = _members[Bot.Random.Range(0, _members.Count)];
        input.SpawnRequest = new SpawnRequest(chosen, FindTower(state, clientId));
    }

    private static bool CanSpawn(GameState state, uint clientId, uint memberId, DropTeamMember member)
    {
        if (state.WorldState.AvatarTokens[clientId] is { } tokens
            && SpawnPriceHelper.ResolveSpawnPrice(member, state, memberId) > tokens.TokenCount)
        {
            return false;
        }

        if (state.WorldState.LifeSpawnDataList[clientId] is not { } lives) return true;
        if ((uint)member.DropTeamSlotIndex >= (uint)lives.Count)
        {
            Log.Error("DropTeamMember has wrong DropTeamSlotIndex");
            return false;
        }

        var life = lives.CmpAt(member.DropTeamSlotIndex);
        return life.LifeCount >= 1 && life.NextSpawnTick <= state.Time;
    }

    private uint FindTower(GameState state, uint clientId)
    {
        var towers = state.WorldState.CaptureTower;
        var teamId = state.WorldState.TeamRef[clientId]!.TeamId;
        var start = Bot.Random.Range(0, towers.Count);
        for (var i = 0; i < towers.Count; i++)
        {
            var towerId = towers.IdAt((start + i) % towers.Count);
            if (state.WorldState.TeamRef[towerId]!.TeamId == teamId) return towerId;
        }

        return 0;
    }
}
