using System.Numerics;
using Engine;
using Tharn.Net;
using Tharn.Sim;

namespace Tharnfall.Commands;

/// <summary>Plays like somebody who has no idea yet: runs to and fro and shoots into the air.</summary>
public sealed class Wanderer(ITime time, string gameId, string id, SeededRandom random) : LocalParticipant(time, gameId, id, id)
{
    private const int TurnTicks = 3 * GameState.Hz;
    private Vector3 _way;

    public override bool IsBotControl => false;

    public override bool IsBotOwner => false;

    public override string DeviceId => "";

    public override void SendWorldState(GameState gs, IGameStateHistory history, int maxReceivedInput)
    {
        HasInput = true;
        InputHolder.Frame = default;
        if (gs.WorldState.CTransform[EntityId] is { } own)
        {
            if (gs.Time % TurnTicks == 0) _way = new Vector3(random.Range(-30f, 30f), 20, random.Range(-30f, 30f));
            InputHolder.Frame = new Sample { LookPoint = own.Position + _way, MoveDirection = Vector2.UnitY, FireButtonPressed = true };
        }
        else if (gs.WorldState.Avatar[EntityId] is { TharnInited: false } && gs.Time % GameState.Hz == 0)
        {
            InputHolder.SpawnRequest = ChooseCreature(gs);
        }

        InputHolder.SetTick(gs.Time);
    }

    private SpawnRequest? ChooseCreature(GameState gs)
    {
        var tokens = gs.WorldState.AvatarTokens[EntityId]?.TokenCount ?? 0;
        var payable = new List<uint>();
        foreach (var (id, member) in gs.RuleBook.DropTeamMember)
        {
            if (member.AvatarId == EntityId && SpawnPriceHelper.ResolveSpawnPrice(member, gs, id) <= tokens) payable.Add(id);
        }

        return payable.Count > 0 ? new SpawnRequest(payable[random.Range(0, payable.Count)], 0) : null;
    }
}
