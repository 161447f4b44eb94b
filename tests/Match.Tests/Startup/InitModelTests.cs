/*
 * Checks that InitModel goes through its states in order, one Update per frame, and moves on only
 * when the current one is complete.
 */
using Engine;
using Tharn.Startup;

namespace Match.Tests.Startup;

public sealed class InitModelTests
{
    [Fact]
    public void EachStepTakesAFrameAtLeastAndBeginsOnce()
    {
        using var log = EngineLog.Record();
        var slow = new SlowState();
        var model = new InitModel([new IdleInitState(), slow, new CompleteInitState()]);
        var states = new List<InitState>();
        for (var frame = 0; frame < 6; frame++)
        {
            model.Update(0.1f);
            states.Add(model.State);
        }

        // A step that completes is followed by the next one in a later frame, and the last state
        // stays.
        Assert.Equal("Idle InProgress InProgress InProgress Complete Complete", string.Join(' ', states));
        Assert.Equal((1, 3), (slow.Begun, slow.Updates));
        // The first state is entered without a line in the log.
        Assert.Equal(["Init state set to: SlowState", "Init state set to: CompleteInitState"], log.Lines.Select(line => line.Text));
    }

    private sealed class SlowState : InitModelStateBase
    {
        public int Begun { get; private set; }

        public int Updates { get; private set; }

        public override InitState State => InitState.InProgress;

        public override void Initialize() => Begun++;

        /// <summary>
        /// Complete at exactly the third update; a fourth would make it incomplete again, so the
        /// count also shows that none came.
        /// </summary>
        public override void Update(float deltaTime) => IsComplete = ++Updates == 3;
    }
}
