using System.Diagnostics;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Gameplay;

/// <summary>In a match, until it ends, the player leaves or the connection breaks.</summary>
public sealed class InGameGameplayState(
    GameplayModelStateFactory factory, GameInfo gameInfo, IGameplayCoreModel core, GameStateModel gameStateModel,
    ILocalGameplay localGameplay) : GameplayModelStateBase(factory)
{
    private const int FpsWindow = 30;

    private readonly FpsMonitor _fpsMonitor = new(FpsWindow);

    public override GameplayModelState State => GameplayModelState.Game;

    public override GameStateModel GameStateModel => gameStateModel;

    public override GameState CurrentState => core.CurrentState;

    public override string ServerAddress => gameInfo.ServerAddress;

    public override string GameId => gameInfo.GameId;

    public override uint ClientEntityId => gameInfo.AvatarId;

    public override ILocalGameplay LocalGameplay => localGameplay;

    public override void OnExit() => core.Dispose();

    public override void Update(TimeData time)
    {
        var start = Stopwatch.GetTimestamp();
        var hasEnded = SingletonUtils.MatchEnded(core.CurrentState);
        if (!hasEnded) CountFrame(time);
        if (core.IsConnected)
        {
            core.UpdateState(time);
            Factory.Services.Statistics.AddSimulationTick((int)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            gameStateModel.Update(core.CurrentState);
        }
        else if (hasEnded)
        {
            Disconnect();
        }
        else
        {
            SetNewState(Factory.CreateDisconnectedGameState());
        }
    }

    public override void SetInput(Sample sample)
    {
        if (SingletonUtils.MatchInProgress(CurrentState)) core.SetInput(sample);
    }

    public override void SelectTharn(SpawnRequest request) => core.SelectTharn(request);

    public override void Disconnect()
    {
        core.Disconnect();
        SetNewState(Factory.CreateIdleState());
    }

    private void CountFrame(TimeData time)
    {
        Factory.Services.Statistics.AddFrameTime(time.UnscaledDeltaTime, time.UnscaledRealTimeSinceStartUp);
        var debug = Factory.Services.DebugWrapper;
        if (!debug.IsDebugMode) return;
        _fpsMonitor.SetFrameTime(time.UnscaledDeltaTime);
        debug.NetworkDebuggingWindow.SetFps(_fpsMonitor.AverageFps);
        debug.NetworkDebuggingWindow.SetMinFps(_fpsMonitor.MinFps);
    }
}
