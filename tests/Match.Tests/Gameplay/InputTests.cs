using System.Numerics;
using Engine;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim;

namespace Match.Tests.Gameplay;

public sealed class InputTests
{
    [Fact]
    public void EachTickGetsOneSampleAndTheNewestAllThatWasPressed()
    {
        using var log = EngineLog.Record();
        var input = new InputCollector(firstTick: 10);
        Add(Vector2.UnitY, 1);
        Assert.Empty(Collect(10));
        Assert.Equal((11, 7), Assert.Single(Collect(11)) is var first ? (first.PredictedTick, first.VerifiedTick) : default);

        Add(Vector2.UnitX, 1.02, fire: true);
        Add(Vector2.UnitY, 1.05);
        var samples = Collect(14);
        Assert.Equal([12, 13, 14], samples.Select(sample => sample.PredictedTick));
        Assert.Equal([true, true, false], samples.Select(sample => sample.IsExtrapolated));
        Assert.Equal([false, false, true], samples.Select(sample => sample.FireButtonPressed));
        Assert.Equal(Vector2.UnitY, samples[0].MoveDirection);

        // Frames count as long as they lasted.
        Assert.Equal(0, Vector2.Distance(Vector2.Normalize(new Vector2(2, 3)), samples[2].MoveDirection), 0.001f);

        Add(Vector2.UnitX, 1.06);
        Add(-Vector2.UnitX, 1.07);
        Assert.Equal(Vector2.Zero, Assert.Single(Collect(15)).MoveDirection);
        Assert.Empty(Collect(12));
        Assert.Empty(log.Lines);

        // A clock that was set: only what has to be predicted anew.
        Add(Vector2.UnitX, 2);
        Assert.Equal([996, 997, 998, 999, 1000], Collect(1000).Select(sample => sample.PredictedTick));

        void Add(Vector2 direction, double time, bool fire = false) => input.AddInput(
            new Sample { MoveDirection = direction, FireButtonPressed = fire }, new SimTime { RealtimeSinceStartup = time });

        List<Sample> Collect(int tick) => [.. input.GetCollectedInputToApply(new SimTime { PredictedClientTick = tick, InputTimePad = 4 })];
    }
}
