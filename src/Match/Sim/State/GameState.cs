using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.WorldState;
using Tharn.Sim.Metrics;

namespace Tharn.Sim;

/// <summary>
/// One moment of a match: the tick, the world state and what it refers to. The server's live state, every state of the
/// history and every predicted state of a client are of this type.
/// </summary>
public sealed class GameState
{
    /// <summary>Ticks per second.</summary>
    public const int Hz = 20;
    public const float TickDurationSec = 0.05f;
    public const float TickDurationMs = 50f;

    /// <summary>How many past states a history keeps.</summary>
    public const int HistorySize = 100;

    /// <summary>Seconds by which a client shows the others later than it knows them.</summary>
    public const float InterpolationDelay = 0.1f;

    public int Time = -1;

    /// <summary>On a client: the tick of the server state that this one grew from.</summary>
    public int ServerTime;

    /// <summary>On a client: the tick that this state was predicted to.</summary>
    public int ClientTime;

    /// <summary>The match's projectiles. Shared by all states of a match: never copied, rolled back or sent.</summary>
    public World? Projectiles;

    /// <summary>The match's chance; like the projectiles shared by all its states.</summary>
    public MatchRandom? Random;

    public Common.RuleBook.TableSet RuleBook = null!;
    public readonly TableSet WorldState;
    public readonly GameStatePools Pools;
    public readonly AnalyticsMetrics AnalyticsMetrics = new();
    public IPlayerSpawnCollector PlayerSpawnEvents = EmptyPlayerSpawnCollector.Instance;

    public GameState(GameStatePools pools)
    {
        Pools = pools;
        WorldState = new TableSet(pools.WorldState);
    }

    /// <summary>Makes this state simulate like <paramref name="other"/>. Metrics, collector and pools stay its own.</summary>
    public void Copy(GameState other)
    {
        Time = other.Time;
        ServerTime = other.ServerTime;
        ClientTime = other.ClientTime;
        RuleBook = other.RuleBook;
        Projectiles ??= other.Projectiles;
        Random ??= other.Random;
        WorldState.Copy(other.WorldState);
    }

    public void Clear()
    {
        WorldState.Clear();
        AnalyticsMetrics.Clear();
    }

    /// <summary>Forgets the match that it belonged to.</summary>
    internal void Reset()
    {
        Clear();
        Time = -1;
        ServerTime = ClientTime = 0;
        Projectiles = null;
        Random = null;
        RuleBook = null!;
    }

    public override string ToString() => $"GameState.Time: {Time}";

    /// <summary>The row pools that all states and rule books of one owner share. Used by one thread at a time.</summary>
    public sealed class GameStatePools(int stock = 0)
    {
        /// <summary>Rows of one table that a history of a crowded fight holds.</summary>
        private const int FullStock = 40 * HistorySize;

        public readonly Common.RuleBook.TableSet.Pools RuleBook = new();
        public readonly TableSet.Pools WorldState = new(stock);
        private readonly Stack<GameStateHistory> _histories = new();

        /// <summary>
        /// For the one match that a player sees: it starts with all that it will need, where a server's many take only what they use.
        /// </summary>
        public static GameStatePools CreateStocked() => new(FullStock);

        /// <summary>
        /// A match's history, made of that of an ended one where there is one: its hundred states are most of the memory of a match, and
        /// collecting them would stop all others.
        /// </summary>
        public GameStateHistory GetHistory() => _histories.TryPop(out var history) ? history : new GameStateHistory(this, HistorySize);

        public void Return(GameStateHistory history)
        {
            if (_histories.Contains(history)) return;
            history.Reset();
            _histories.Push(history);
        }
    }
}
