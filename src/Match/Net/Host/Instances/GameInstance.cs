using System.Text;
using System.Text.Json.Nodes;
using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Sandbox;
using Tharn.Common.Logger;
using Tharn.Net.Metrics;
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

    /// <summary>What the matchmaking knows of the match, and its age.</summary>
    IReadonlyBundle MmAttributes { get; }

    /// <summary>Seconds after its creation in which the match takes newcomers.</summary>
    double AllowConnectionsForS { get; }

    /// <summary>Seconds of frames that are no ticks yet.</summary>
    float TimeCapacitor { get; }
    ICheatHandler CheatHandler { get; }
    IGameClientManager ClientManager { get; }
    IMetaTeams Teams { get; }

    /// <summary>Whether a question for more players is under way.</summary>
    bool IsExtending { get; }

    /// <summary>The backend expects nobody here any more.</summary>
    bool IsCalledOff { get; }

    float LastExtensionTryTime { get; }
    double InstanceCreationTime { get; }
    GameState CurrentGameState { get; }

    /// <summary>Null where nobody counts.</summary>
    IGameStatistics? GameStatistics { get; }

    /// <summary>Call once a frame; runs at most one tick.</summary>
    void Update(float deltaTime);

    /// <summary>One line for each player.</summary>
    void Publish(StringBuilder output);

    /// <summary>Match, rules and players, for the people who run the server.</summary>
    JsonObject FullDesc();

    /// <summary>Who hurt whom in the last seconds.</summary>
    JsonArray GetDamageLog();

    /// <summary>Asks for more players and seats those that come.</summary>
    Task Extend(IGameExtender backend, float time);
}

/// <summary>Finds more players for a match that runs and has room.</summary>
public interface IGameExtender
{
    /// <summary>The newcomers by team; none where nobody waits, and null where those who were expected don't come either.</summary>
    Task<IReadOnlyList<Team>?> ExtendGame(IMetaTeams teams, IReadonlyBundle mmAttributes, string gameId);
}

/// <summary>The parts that a match is put together from.</summary>
public sealed record GameInstanceParts(
    string Id, IGameLogic Logic, GameState State, IGameStateHistory History, IInputQueue InputQueue, ITime Time, IMetaTeams Teams,
    bool IsDebug,
    IReadonlyBundle Attributes, ITharnWorld World, ICheatHandler CheatHandler, IGameClientManager ClientManager,
    IRuleBookHistory RuleBookHistory,
    double AllowConnectionsForS)
{
    public IMetricsService? Metrics { get; init; }
}

/// <summary>One hosted match: turns the time of frames into ticks of 0.05 s and keeps everybody in it informed.</summary>
public sealed partial class GameInstance : IGameInstance
{
    private const float MaxDebtS = 1;
    private const long SlowStepMs = 100;
    private readonly GameInstanceParts _parts;
    private long _lastSampleTime;

    public GameInstance(GameInstanceParts parts)
    {
        _parts = parts;
        InstanceCreationTime = parts.Time.UnscaledTime;
        Log.Info("GameInstance " + Id + " created");
    }

    public string Id => _parts.Id;

    public ITharnWorld World => _parts.World;

    public MatchState MatchState { get; private set; }

    public bool IsDebug => _parts.IsDebug;

    public IReadonlyBundle MmAttributes
    {
        get
        {
            var attributes = _parts.Attributes.ToDictionary();
            attributes.TryAdd("age", TimeSpan.FromSeconds((double)CurrentGameState.Time / GameState.Hz));
            return new ReadonlyBundle(attributes, copyOnWrite: false);
        }
    }

    public double AllowConnectionsForS => _parts.AllowConnectionsForS;

    public float TimeCapacitor { get; private set; }

    public ICheatHandler CheatHandler => _parts.CheatHandler;

    public IGameClientManager ClientManager => _parts.ClientManager;

    public IMetaTeams Teams => _parts.Teams;

    public bool IsExtending { get; private set; }

    public bool IsCalledOff { get; private set; }

    public float LastExtensionTryTime { get; private set; }

    public double InstanceCreationTime { get; }

    public GameState CurrentGameState => _parts.State;

    public IGameStateHistory History => _parts.History;

    public IGameStatistics? GameStatistics => _parts.Metrics?.GameStatistics;

    public void Update(float deltaTime)
    {
        _lastSampleTime = _parts.Time.ElapsedMilliseconds;
        TimeCapacitor += deltaTime;
        ClientManager.Update(TimeCapacitor + CurrentGameState.Time * GameState.TickDurationSec);
        Sample("ClientManager.Update");
        if (TimeCapacitor > GameState.TickDurationSec)
        {
            TimeCapacitor -= GameState.TickDurationSec;
            Tick();
            _parts.Metrics?.Update(deltaTime, CurrentGameState);
        }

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
        _lastSampleTime = _parts.Time.ElapsedMilliseconds;
        ClientManager.PreTick(gs);
        Sample("ClientManager.PreTick");
        _parts.InputQueue.ApplyInputToGameState(gs);
        Sample("InputQueue.ApplyInputToGameState");
        _parts.Logic.AdvanceOneTick(gs);
        Sample("GameLogic.AdvanceOneTick");
        _parts.History.PutWithCopy(gs);
        Sample("GameStateHistory.Put");
        ClientManager.PostTick(gs);
        Sample("ClientManager.PostTick");
        MatchState = gs.WorldState.Match[SingletonUtils.EntityId]!.StateId;
    }

    public async Task Extend(IGameExtender backend, float time)
    {
        if (IsDebug) return;
        if (IsExtending)
        {
            Log.Error("Instance is already extending! Wait for it!");
            return;
        }

        IsExtending = true;
        LastExtensionTryTime = time;
        try
        {
            var newcomers = await backend.ExtendGame(Teams, MmAttributes, Id);
            IsCalledOff = newcomers is null;
            foreach (var team in newcomers ?? [])
            {
                Teams.Extend(team);
                foreach (var bot in team.Members.OfType<GameMemberBot>()) ClientManager.ConnectBot(bot.Id.Value, bot.Snapshot.Profile.Name);
            }
        }
        catch (Exception failure)
        {
            // The next try may find somebody.
            Log.Exception(failure);
        }
        finally
        {
            IsExtending = false;
        }
    }

    public void Dispose()
    {
        var gs = CurrentGameState;
        Log.Info(
            $"GameInstance {Id} Dispose: lastTick {gs.Time}, Rulebook.NextId {gs.RuleBook.NextId}, WorldState.NextId {gs.WorldState.NextId}");
        ClientManager.DisconnectAll();
        _parts.Logic.Dispose();
        if (_parts.History is GameStateHistory history) gs.Pools.Return(history);
        gs.Clear();
        gs.RuleBook.Clear();
        gs.Projectiles?.Dispose();
        _parts.RuleBookHistory.Clear();
        World.Dispose();
    }

    private void Sample(string step)
    {
        var now = _parts.Time.ElapsedMilliseconds;
        if (now - _lastSampleTime > SlowStepMs) Log.Warning($"{step} has taken {now - _lastSampleTime} milliseconds to complete.");
        _lastSampleTime = now;
    }
}
