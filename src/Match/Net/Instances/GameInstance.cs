/*
 * Runs a match in steps of fixed length, however long the frames are. Update saves up the frame's
 * time in TimeCapacitor, updates the clients and calls Tick once enough has gathered. Tick leads
 * the one GameState through the clients, the input, the logic, the history and the clients again.
 * Sample measures each of these steps from the end of the one before. The parts arrive ready-made
 * in GameInstanceParts, and Dispose ends the match by shutting down or clearing those that hold
 * its state.
 */
using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Server.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net;

public interface IGameInstance : IDisposable
{
    string Id { get; }
    ITharnWorld World { get; }
    MatchState MatchState { get; }
    bool IsDebug { get; }
    IReadonlyBundle Attributes { get; }

    /// <summary>What the matchmaking says of the match, and how old it is.</summary>
    IReadonlyBundle MmAttributes { get; }

    /// <summary>Seconds after its creation in which the match takes newcomers.</summary>
    double AllowConnectionsForS { get; }
    float TimeCapacitor { get; }
    ICheatHandler CheatHandler { get; }
    IGameClientManager ClientManager { get; }
    IMetaTeams Teams { get; }
    double InstanceCreationTime { get; }
    GameState CurrentGameState { get; }
    IGameStateHistory History { get; }

    /// <summary>The backend is looking for more players.</summary>
    bool IsExtending { get; }

    /// <summary>Unscaled seconds; 0 before the first.</summary>
    double LastExtensionTryTime { get; }

    /// <summary>Asks the backend for more players and takes them in.</summary>
    Task Extend(IGameMetaContext meta, double time);

    /// <summary>Call once a frame; runs at most one tick.</summary>
    void Update(float deltaTime);
}

/// <summary>The parts that a match is put together from.</summary>
public sealed record GameInstanceParts(
    string Id, IGameLogic Logic, GameState State, IGameStateHistory History, IInputQueue InputQueue, ITime Time, IMetaTeams Teams, bool IsDebug,
    IReadonlyBundle Attributes, ITharnWorld World, ICheatHandler CheatHandler, IGameClientManager ClientManager, IRuleBookHistory RuleBookHistory,
    double AllowConnectionsForS);

/// <summary>One hosted match: turns the time of frames into ticks of 0.05 s and keeps everybody in it informed.</summary>
public sealed partial class GameInstance : IGameInstance
{
    /// <summary>
    /// Seconds that may stay unplayed after a frame before they are given up.
    /// </summary>
    private const float MaxDebtS = 1;
    private const long SlowStepMs = 100;
    private readonly GameInstanceParts _parts;
    /// <summary>
    /// When the last measured step ended, in milliseconds; Update and Tick set it anew at their
    /// start.
    /// </summary>
    private long _lastSampleTime;

    public GameInstance(GameInstanceParts parts)
    {
        _parts = parts;
        InstanceCreationTime = parts.Time.UnscaledTime;
        Log.Info("GameInstance " + Id + " created");
    }

    public string Id => _parts.Id;

    public ITharnWorld World => _parts.World;

    /// <summary>
    /// Copied from the world state at the end of each tick, so before the first one it is the
    /// enum's default.
    /// </summary>
    public MatchState MatchState { get; private set; }

    public bool IsDebug => _parts.IsDebug;

    public IReadonlyBundle Attributes => _parts.Attributes;

    public double AllowConnectionsForS => _parts.AllowConnectionsForS;

    /// <summary>
    /// Seconds that have passed but are not yet played as ticks.
    /// </summary>
    public float TimeCapacitor { get; private set; }

    public ICheatHandler CheatHandler => _parts.CheatHandler;

    public IGameClientManager ClientManager => _parts.ClientManager;

    public IMetaTeams Teams => _parts.Teams;

    public double InstanceCreationTime { get; }

    public GameState CurrentGameState => _parts.State;

    public IGameStateHistory History => _parts.History;

    /// <summary>
    /// As a frame plays one tick at most, long frames build up debt: with frames of 0.08 s, 0.03 s
    /// is left after the first and 0.06 s after the second. Short frames that follow work it off.
    /// </summary>
    public void Update(float deltaTime)
    {
        _lastSampleTime = _parts.Time.ElapsedMilliseconds;
        TimeCapacitor += deltaTime;
        // The match's time with the unplayed part included: at tick 100 with 0.03 s saved up, the
        // clients get 5.03 s.
        ClientManager.Update(TimeCapacitor + CurrentGameState.Time * GameState.TickDurationSec);
        Sample("ClientManager.Update");
        if (TimeCapacitor > GameState.TickDurationSec)
        {
            TimeCapacitor -= GameState.TickDurationSec;
            Tick();
        }

        // Checked after the tick, so that its 0.05 s no longer counts. The whole debt is dropped,
        // not just the excess: of 1.2 s nothing is left, and the match falls behind the clock by
        // that much instead of racing to catch up.
        if (TimeCapacitor > MaxDebtS)
        {
            Log.Warning($"Tick dept is too high, skipping {TimeCapacitor} seconds");
            TimeCapacitor = 0;
        }

        Sample("Finish");
    }

    /// <summary>One tick, whatever the clock says.</summary>
    public void Tick()
    {
        var gs = CurrentGameState;
        // Needed because Tick can be called without Update; the first step would otherwise be
        // charged with the time since the last sample.
        _lastSampleTime = _parts.Time.ElapsedMilliseconds;
        ClientManager.PreTick(gs);
        Sample("ClientManager.PreTick");
        // Before the logic, so that this tick already acts on the input.
        _parts.InputQueue.ApplyInputToGameState(gs);
        Sample("InputQueue.ApplyInputToGameState");
        _parts.Logic.AdvanceOneTick(gs);
        Sample("GameLogic.AdvanceOneTick");
        // After the logic, so the history holds the outcome of the tick, and before PostTick, so
        // the clients find it there.
        _parts.History.PutWithCopy(gs);
        Sample("GameStateHistory.Put");
        ClientManager.PostTick(gs);
        Sample("ClientManager.PostTick");
        // Relies on the match entity being there after the logic has run; without it this throws.
        MatchState = gs.WorldState.Match[SingletonUtils.EntityId]!.StateId;
    }

    /// <summary>
    /// The order matters: the log needs the ids before they are cleared, and the clients are
    /// disconnected while the state is still whole.
    /// </summary>
    public void Dispose()
    {
        var gs = CurrentGameState;
        Log.Info(
            $"GameInstance {Id} Dispose: lastTick {gs.Time}, Rulebook.NextId {gs.RuleBook.NextId}, WorldState.NextId {gs.WorldState.NextId}");
        ClientManager.DisconnectAll();
        _parts.Logic.Dispose();
        _parts.History.Clear();
        gs.Clear();
        gs.RuleBook.Clear();
        gs.Projectiles?.Dispose();
        _parts.RuleBookHistory.Clear();
        World.Dispose();
    }

    /// <summary>
    /// Logs a step that took more than 100 ms; exactly 100 passes in silence. It then restarts the
    /// measurement, so a skipped call would add its step's time to the next one.
    /// </summary>
    private void Sample(string step)
    {
        var now = _parts.Time.ElapsedMilliseconds;
        if (now - _lastSampleTime > SlowStepMs) Log.Warning($"{step} has taken {now - _lastSampleTime} milliseconds to complete.");
        _lastSampleTime = now;
    }
}
