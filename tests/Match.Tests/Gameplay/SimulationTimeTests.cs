using System.Numerics;
using Engine;
using Tharn.Common.RuleBook;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim;

namespace Match.Tests.Gameplay;

public sealed class SimulationTimeTests
{
    private readonly SpeedUpTimeService _time = new();
    private readonly Clocks _network = new();

    [Theory]
    [InlineData(0.1f, 10.02f, 203, 0.4f, 197, 6)]
    [InlineData(0f, 10f, 202, 0f, 198, 4)]
    [InlineData(5f, 100f, 2022, 0f, 1978, 44)]
    [InlineData(float.PositiveInfinity, 100f, 2022, 0f, 1978, 44)]
    public void TheClientPlaysAheadByTheWayToTheServer(
        float ping, float serverTime, int predicted, float interpolant, int verified, int pad)
    {
        (_network.AveragePingS, _network.SimTimeS) = (ping, serverTime);
        var calculator = new SimulationTimeCalculator(_time, _network);
        calculator.UpdateSimTime();
        var time = calculator.CurrentTime;
        Assert.Equal((predicted, predicted - 1), (time.PredictedClientTick, time.RenderClientTick));
        Assert.Equal((verified, pad), (time.VerifiedServerTick, time.InputTimePad));
        Assert.Equal(interpolant, time.RenderInterpolant, 0.001f);

        // A way that wavers does not move the others on the screen.
        _network.AveragePingS = MathF.Max(0, ping - 0.02f);
        calculator.UpdateSimTime();
        Assert.Equal(pad, calculator.CurrentTime.InputTimePad);

        // What was verified stays so when the way gets longer.
        _network.AveragePingS = ping + 0.2f;
        calculator.UpdateSimTime();
        Assert.Equal(verified, calculator.CurrentTime.VerifiedServerTick);

        _network.SimTimeS = float.PositiveInfinity;
        calculator.UpdateSimTime();
        Assert.InRange(calculator.CurrentTime.PredictedClientTick, predicted, predicted + 2);
        Assert.Equal(verified, calculator.CurrentTime.VerifiedServerTick);
    }

    [Fact]
    public void SlowMotionSlowsTheMatchDown()
    {
        _network.SimTimeS = 10;
        var calculator = new SimulationTimeCalculator(_time, _network);
        calculator.UpdateSimTime();
        _time.TimeScale = 0.5;
        _network.SimTimeS = 11;
        calculator.UpdateSimTime();
        Assert.Equal(10.5f, calculator.CurrentTime.SimulationTime, 0.001f);
    }

    /// <param name="passes">Whether each of the ticks does.</param>
    [Theory]
    [InlineData(1, new[] { 100, 100, 101, 99, 101, 102 }, new[] { true, false, true, false, false, true })]
    [InlineData(1, new[] { 300, 200, 200, 201 }, new[] { true, true, false, true })]
    [InlineData(10, new[] { 300, 305, 299, 310, 200, 205, 210 }, new[] { true, false, false, true, true, false, true })]
    public void ShownTicksPassOnceAndAgainWhereTheMatchWentBack(int pause, int[] ticks, bool[] passes)
    {
        var gate = default(TickGate);
        Assert.Equal(passes, ticks.Select(tick => gate.Pass(tick, pause)));
    }

    [Fact]
    public void ACorrectionGlidesForATenthOfASecondAndIsNotProlonged()
    {
        var pools = new GameState.GameStatePools();
        var corrector = new PredictionCorrector(pools);
        var state = new GameState(pools);
        var place = state.WorldState.CreateEntity().AddCTransform();
        corrector.RegisterCorrection(state);
        place.Position = new Vector3(10, 0, 0);
        Assert.Equal(2.5f, Show(0.025f), 0.01f);
        corrector.RegisterCorrection(state);
        Assert.Equal(5, Show(0.025f), 0.01f);
        Assert.Equal(10, Show(0.06f));
        Assert.Same(state, corrector.GetCorrectedInterpolatedState(0, state));

        float Show(float seconds) => corrector.GetCorrectedInterpolatedState(seconds, state).WorldState.CTransform.CmpAt(0).Position.X;
    }

    [Fact]
    public void AServerWithInputToSpareShortensThePad()
    {
        var adjuster = new SampleTimePadAdjuster();
        for (var tick = 1; tick <= 24; tick++) adjuster.ReceivedNewData(tick + 3, tick, 1);
        adjuster.Update(1);
        Assert.Equal(5, adjuster.CurrentTimePad);
        adjuster.ReceivedNewData(28, 25, 1);
        adjuster.Update(1);
        Assert.Equal(3, adjuster.CurrentTimePad);

        // What the server says now is of before.
        for (var tick = 1; tick <= 25; tick++) adjuster.ReceivedNewData(tick + 3, tick, 1.05f);
        adjuster.Update(4);
        Assert.Equal(3, adjuster.CurrentTimePad);
    }

    [Fact]
    public void OnlyTheNewestTicksCountAsLost()
    {
        var statistic = new PacketLossStatistic(40);
        for (var tick = 1; tick <= 40; tick++) statistic.Add(tick is not (5 or 6), tick);
        statistic.Add(false, 40);
        Assert.Equal(0.05f, statistic.PacketLossPercent, 0.0001f);
    }

    [Fact]
    public void AnInstallationKeepsItsPlayerId()
    {
        var preferences = new StoredPreferences();
        var provider = new PrefsPlayerIdProvider(preferences);
        var id = provider.PlayerId;
        Assert.Matches("^[0-9a-f]{32}$", id);
        Assert.Equal(id, new PrefsPlayerIdProvider(preferences).PlayerId);
        provider.ClearId();
        Assert.NotEqual(id, provider.PlayerId);
    }

    /// <summary>A network of which only the clock matters.</summary>
    private sealed class Clocks : INetworkModel
    {
        public float AveragePingS { get; set; }

        public float SimTimeS { get; set; }

        public GameInfo GameInfo => throw new NotSupportedException();

        public NetworkModelState NetworkState => throw new NotSupportedException();

        public int LastGameStateTick => throw new NotSupportedException();

        public TableSet Rulebook => throw new NotSupportedException();

        public GameState InitialState => throw new NotSupportedException();

        public void Connect() => throw new NotSupportedException();

        public void Disconnect() => throw new NotSupportedException();

        public void CopyServerState(GameState toCopy, int tick, out bool packetLost) => throw new NotSupportedException();

        public void SendInput(List<Sample> inputs) => throw new NotSupportedException();

        public void SendTharnSelection(SpawnRequest request) => throw new NotSupportedException();

        public int GetNewOutgoingTraffic() => throw new NotSupportedException();

        public int GetNewIncomingTraffic() => throw new NotSupportedException();

        public void Dispose()
        {
        }
    }
}
