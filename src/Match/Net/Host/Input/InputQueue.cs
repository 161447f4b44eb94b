using Engine;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net;

public interface IInputQueue
{
    /// <summary>The newest tick that the participant has sent input for; 0 before the first.</summary>
    int GetMaxInputForId(uint clientId);

    void ReceiveInput(uint clientId, Sample sample);

    void ReceiveSpawnRequest(uint clientId, SpawnRequest request);

    /// <summary>Writes every avatar's input for the state's tick into the state, right before the tick is simulated.</summary>
    void ApplyInputToGameState(GameState gameState);
}

/// <summary>What the participants of a match want to do, until its tick comes.</summary>
public sealed class InputQueue : IInputQueue
{
    /// <summary>Input further ahead would block the slots of what really comes next.</summary>
    private const int MaxTicksAhead = PlayerInputQueue.HistorySize - 1;

    /// <summary>
    /// With a round trip of up to 1.25 s a player hits what he sees. On a worse line he has to aim ahead: anybody can pretend to have one,
    /// and his targets went into cover long ago. It counts from the tick before the one that the sample is simulated in.
    /// </summary>
    private const int MaxLagTicks = TimeMachine.MaxTravelDistance - 1;

    /// <summary>Far outside of every map. What aims at much farther places gets a direction and a speed that are no numbers.</summary>
    private const float MaxLookDistance = 10_000;

    private readonly Dictionary<uint, PlayerInputQueue> _receivedInputs = new(12);
    private readonly Stack<(uint Id, SpawnRequest Request)> _spawnRequests = new(12);
    private int _time;

    public int GetMaxInputForId(uint clientId) => GetQueue(clientId).MaxInputTickReceived;

    /// <summary>Drops what no honest client sends: numbers that are none, places out of this world, and ticks of a far future.</summary>
    public void ReceiveInput(uint clientId, Sample sample)
    {
        if (!(sample.LookPoint.Length() <= MaxLookDistance) || !Vectors.IsFinite(sample.MoveDirection)) return;
        if (sample.PredictedTick > _time + MaxTicksAhead || sample.PredictedTick < 0) return;

        // Where the player's targets stood in this tick, he hits them. That his input comes long before its time is no reason to doubt him:
        // after a moment of bad line his client plays too far ahead for some seconds.
        sample.VerifiedTick = Math.Clamp(sample.VerifiedTick, sample.PredictedTick - MaxLagTicks, sample.PredictedTick + 1);
        GetQueue(clientId).AddReceivedInput(sample);
    }

    public void ReceiveSpawnRequest(uint clientId, SpawnRequest request) => _spawnRequests.Push((clientId, request));

    public void ApplyInputToGameState(GameState gameState)
    {
        _time = gameState.Time;
        var avatars = gameState.WorldState.Avatar;
        for (var i = 0; i < avatars.Count; i++)
        {
            try
            {
                Apply(gameState, avatars.IdAt(i));
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }

        // The last one out is the first that came in, and stands.
        while (_spawnRequests.TryPop(out var waiting))
        {
            if (gameState.WorldState[waiting.Id] is not { } entity) continue;
            var input = entity.AddSpawnInput();
            input.SelectedTharnItemId = waiting.Request.TharnItemId;
            input.SelectedSpawnPointId = waiting.Request.SpawnPointId;
        }
    }

    private void Apply(GameState gs, uint id)
    {
        var queue = GetQueue(id);
        var sample = queue.GetInputForToApplyToTick(gs.Time, out var isExtrapolated);
        sample.CopyToComponent(gs.WorldState.Input[id]!);
        var avatar = gs.WorldState.AvatarVolatile[id]!;
        if (isExtrapolated)
        {
            avatar.ExtrapolatedInputCount++;
        }
        else
        {
            gs.WorldState.Avatar[id]!.LastInputTime = gs.Time;
            avatar.ReceivedInputCount++;
        }

        avatar.ExtrapolatedInput = isExtrapolated;
        avatar.PlayerSimulationTick = sample.VerifiedTick;
        avatar.InputLost = queue.InputLost;
    }

    private PlayerInputQueue GetQueue(uint clientId)
    {
        if (!_receivedInputs.TryGetValue(clientId, out var queue)) _receivedInputs.Add(clientId, queue = new PlayerInputQueue());
        return queue;
    }
}
