using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Sim;

/// <summary>
/// A ring of states of its own, filled with copies: the server rewinds to them and builds deltas against them, a client predicts
/// and corrects in them. It allocates only when it is made.
/// </summary>
public sealed class GameStateHistory : IGameStateHistory
{
    private const int None = -1;

    private readonly GameState[] _history;
    private readonly int[] _ticks;

    public GameStateHistory(GameState.GameStatePools pools, int size, World? projectiles = null)
    {
        _history = new GameState[size];
        _ticks = new int[size];
        Array.Fill(_ticks, None);
        for (var i = 0; i < size; i++) _history[i] = new GameState(pools) { Projectiles = projectiles };
    }

    public uint RuleBookVersion { get; private set; }

    public int LastTick { get; private set; }

    public int MinLeftElementIndex => Math.Max(0, LastTick - Size + 1);

    public int Size => _history.Length;

    public GameState Get(int tick) => _history[Slot(tick)];

    public GameState? GetValidState(int tick)
    {
        var state = Get(tick);
        return state.Time == tick ? state : null;
    }

    public GameState GetLastState() => Get(LastTick);

    public GameState? FindNextValidState(int tick)
    {
        for (; tick <= LastTick; tick++)
        {
            if (_ticks[Slot(tick)] == tick) return Get(tick);
        }

        return null;
    }

    public GameState? FindPreviousValidState(int tick)
    {
        for (tick = Math.Min(tick, LastTick); tick >= MinLeftElementIndex; tick--)
        {
            if (_ticks[Slot(tick)] == tick) return Get(tick);
        }

        return null;
    }

    public void PutWithCopy(GameState state)
    {
        Get(state.Time).Copy(state);
        MarkStateOverwritten(state.Time);
    }

    public void MarkStateOverwritten(int tick)
    {
        _ticks[Slot(tick)] = tick;
        LastTick = Math.Max(LastTick, tick);
    }

    public void ForgetAfter(int tick)
    {
        for (var slot = 0; slot < Size; slot++)
        {
            if (_ticks[slot] > tick) _ticks[slot] = _history[slot].Time = None;
        }

        LastTick = Math.Min(LastTick, tick);
    }

    public void UpdateRulebook(Common.RuleBook.TableSet rules)
    {
        foreach (var state in _history) state.RuleBook = rules;

        RuleBookVersion = rules.Version.CmpAt(0).Version;
    }

    /// <summary>Empties the states; ticks and last tick stay.</summary>
    public void Clear()
    {
        foreach (var state in _history) state.Clear();
    }

    /// <summary>As new, for another match of the same pools.</summary>
    internal void Reset()
    {
        foreach (var state in _history) state.Reset();
        Array.Fill(_ticks, None);
        LastTick = 0;
        RuleBookVersion = 0;
    }

    private int Slot(int tick) => Math.Max(0, tick % Size);
}
