using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Net;
using Tharn.Sim;

namespace Tharn.Tests.Systems;

public sealed class InputTests
{
    /// <param name="x">With y, where the player wants to go; the creature looks along +Z and turns by 10 degrees a tick.</param>
    /// <param name="dontStop">An ability keeps the creature going.</param>
    /// <param name="angle">Where it looks then, in degrees from +Z towards +X.</param>
    /// <param name="moves">Whether it goes there.</param>
    [Theory]
    [InlineData(1f, 0f, 3, false, 30f, true)]
    [InlineData(1f, 0f, 20, false, 90f, true)]
    [InlineData(0f, -1f, 1, false, -10f, true)]
    [InlineData(0.1f, 0f, 3, false, 0f, false)]
    [InlineData(0f, 0f, 3, true, 0f, true)]
    public void ACreatureTurnsAtItsRateAndWalksWhereItLooks(float x, float y, int ticks, bool dontStop, float angle, bool moves)
    {
        using var match = new RulesMatch();
        var id = match.Add(0, new Vector3(0, 0, -40));
        if (dontStop) match.Give(id, match.AddEffect(EffectType.DontStop, 0));
        match.Rows.Input[id]!.MoveDirection = new Vector2(x, y);
        match.Tick(ticks);

        var forward = Rotations.Forward(match.Rows.CTransform[id]!.Rotation);
        Assert.Equal(angle, MathF.Atan2(forward.X, forward.Z) * Vectors.DegreesPerRadian, 1f);
        var direction = match.Rows.Movement[id]!.MovementDirection;
        Assert.Equal(moves ? new Vector2(forward.X, forward.Z) : Vector2.Zero, direction, (a, b) => Vector2.Distance(a, b) < 0.01f);
    }

    [Fact]
    public void NobodyRunsOnOrActsAfterTheEnd()
    {
        using var match = new RulesMatch();
        var id = match.Add(0, new Vector3(0, 0, -40), rules => match.AddAbility(rules, _ => { }));
        match.Rows.Input[id]!.MoveDirection = Vector2.UnitY;
        match.Tick(5);
        match.Match.StateId = MatchState.PostCombat;
        match.Rows.Input[id]!.AbilityButtonPressedMask[0] = true;
        match.Tick(20);
        var stopped = match.Rows.CTransform[id]!.Position;
        match.Tick(20);
        Assert.Equal(stopped, match.Rows.CTransform[id]!.Position);
        Assert.True(stopped.Z > -40);
        Assert.Equal(AbilityStage.Idle, match.Rows.Ability.CmpAt(0).Stage);
    }

    [Fact]
    public void APlayerWithoutFreshInputGoesOnAsBefore()
    {
        var queue = new PlayerInputQueue();
        foreach (var tick in (int[])[10, 11, 12])
            queue.AddReceivedInput(new Sample { PredictedTick = tick, VerifiedTick = tick - 4, FireButtonPressed = true });
        queue.AddReceivedInput(new Sample { PredictedTick = 36, FireButtonPressed = true });
        queue.AddReceivedInput(new Sample { PredictedTick = 5 });

        // The sample for tick 36 took the place of the one for 12.
        var answers = Enumerable.Range(9, 5).Select(tick => (queue.GetInputForToApplyToTick(tick, out var isOld).VerifiedTick, isOld))
            .ToArray();
        Assert.Equal([(9, true), (6, false), (7, false), (8, true), (9, true)], answers);
        Assert.Equal((36, 0.5f), (queue.MaxInputTickReceived, queue.InputLost));
    }

    [Fact]
    public void APersonalQueuePutsLateSamplesWhereTheyBelong()
    {
        var queue = new PersonalInputQueue();
        Enqueue(3, 5, 4, 5, 2, 3);
        Assert.Equal((4, 2), (queue.Count, queue.Head.PredictedTick));
        Assert.Equal([2, 3], [queue.Dequeue().PredictedTick, queue.Dequeue().PredictedTick]);

        // What comes after its turn is lost, and so is the oldest of more than ten.
        Enqueue(3, 6, 7, 8, 9, 10, 11, 12, 13, 14);
        var left = new List<int>();
        while (queue.Count > 0) left.Add(queue.Dequeue().PredictedTick);
        Assert.Equal([5, 6, 7, 8, 9, 10, 11, 12, 13, 14], left);

        void Enqueue(params int[] ticks)
        {
            foreach (var tick in ticks) queue.Enqueue(new Sample { PredictedTick = tick });
        }
    }

    /// <param name="x">Of the look point.</param>
    /// <param name="tick">For which the sample is; the match is at tick 1.</param>
    /// <param name="seen">The tick that the client claims to have seen.</param>
    /// <param name="applied">What the match believes; null where it drops the sample.</param>
    [Theory]
    [InlineData(1f, 1, 0, 0)]
    [InlineData(1f, 1, -4000, -28)]
    [InlineData(1f, 1, 90, 2)]
    [InlineData(float.NaN, 1, 0, null)]
    [InlineData(float.PositiveInfinity, 1, 0, null)]
    [InlineData(1e25f, 1, 0, null)]
    [InlineData(1f, 200, 0, null)]
    public void TheMatchDoesNotBelieveEverything(float x, int tick, int seen, int? applied)
    {
        using var match = new RulesMatch();
        var id = match.Join(0);
        var queue = new InputQueue();
        queue.ReceiveInput(id,
            new Sample { PredictedTick = tick, VerifiedTick = seen, LookPoint = new Vector3(x, 0, 0), FireButtonPressed = true });
        queue.ReceiveSpawnRequest(id, new SpawnRequest(7, 8));
        queue.ReceiveSpawnRequest(id, new SpawnRequest(9, 9));
        queue.ApplyInputToGameState(match.State);

        Assert.Equal(applied is not null, match.Rows.Input[id]!.FireButtonPressed);
        if (applied is { } believed) Assert.Equal(believed, match.Rows.AvatarVolatile[id]!.PlayerSimulationTick);
        else Assert.Equal(0, queue.GetMaxInputForId(id));

        // Of two requests the first stands.
        Assert.Equal((7u, 8u), (match.Rows.SpawnInput[id]!.SelectedTharnItemId, match.Rows.SpawnInput[id]!.SelectedSpawnPointId));
        Assert.Empty(match.Errors);
    }
}
