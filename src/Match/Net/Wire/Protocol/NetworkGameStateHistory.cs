using System.Diagnostics.CodeAnalysis;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>
/// The latest states that a client got from the server, by tick. The network thread puts them in and looks up what deltas build on; the
/// main thread copies them out, and gets the best substitute for a tick that never arrived.
/// </summary>
/// <remarks>States circulate: whoever puts one in gets another back to fill next.</remarks>
public sealed class NetworkGameStateHistory
{
    /// <summary>Slots beyond the size, so that a state stays readable for a while after it left the window.</summary>
    private const int SpareSlots = 20;

    private readonly Lock _lock = new();
    private readonly GameState[] _history;
    private readonly int _desiredSize;
    private readonly int _maxInterpolationDistance;
    private int _minTick;
    private volatile int _maxTick = -1;

    /// <param name="maxInterpolationDistance">In ticks: the widest gap that is blended over, and the longest guess ahead.</param>
    public NetworkGameStateHistory(GameState.GameStatePools pools, int historySize, int maxInterpolationDistance)
    {
        _desiredSize = historySize;
        _maxInterpolationDistance = maxInterpolationDistance;
        _history = new GameState[historySize + SpareSlots];
        for (var i = 0; i < _history.Length; i++) _history[i] = new GameState(pools);
    }

    /// <summary>The newest tick received, -1 before the first.</summary>
    public int LastTick => _maxTick;

    /// <summary>Returns a state that is the caller's from now on: the one that made room, or the new one when it is too old.</summary>
    public GameState PushNewState(GameState newState)
    {
        lock (_lock)
        {
            if (newState.Time < _minTick)
            {
                Log.Warning($"Received state is too old. Latest tick is {_maxTick} but received {newState.Time}. Discarding...");
                return newState;
            }

            ref var slot = ref _history[newState.Time % _history.Length];
            var displaced = slot;
            slot = newState;
            _maxTick = Math.Max(_maxTick, newState.Time);
            _minTick = Math.Max(0, _maxTick - _desiredSize);
            return displaced;
        }
    }

    /// <summary>The state of exactly that tick. For the thread that puts states in: what it gets stays until it puts in the next.</summary>
    public bool TryGetState(int tick, [NotNullWhen(true)] out GameState? gs)
    {
        gs = Find(tick);
        if (gs is null) Log.Warning($"No base state in history... Requested: {tick} Present: {_minTick}..{_maxTick}");
        return gs is not null;
    }

    /// <summary>
    /// Copies the state of the tick. When it is missing, the neighbours are blended, or the newest carried on. Only the world state is
    /// then written, and nothing at all when there is no state to go by.
    /// </summary>
    public void CopyState(GameState copyTo, int tick, out bool packetLost)
    {
        lock (_lock)
        {
            var exact = tick >= _minTick ? Find(tick) : null;
            packetLost = exact is null;
            if (exact is not null)
            {
                copyTo.Copy(exact);
                return;
            }

            var previous = FindPreviousValidState(tick, _minTick);
            var next = FindNextValidState(tick, _maxTick);
            if (previous is null && next is null)
            {
                Log.Error($"Can't fill the gap. Requested tick {tick}, Max tick {_maxTick}, Min tick {_minTick}");
            }
            else if (next is null)
            {
                var earlier = FindPreviousValidState(previous!.Time - 1, previous.Time - 1 - _maxInterpolationDistance);
                // While the server is silent, everybody would run on through walls and out of the arena.
                if (earlier is null) copyTo.Copy(previous);
                else Blend(copyTo, earlier, previous, Math.Min(tick, previous.Time + _maxInterpolationDistance));
            }
            else if (previous is null || next.Time - previous.Time > _maxInterpolationDistance)
            {
                copyTo.Copy(next);
            }
            else
            {
                Blend(copyTo, previous, next, tick);
            }
        }
    }

    private static void Blend(GameState copyTo, GameState from, GameState to, int tick) =>
        copyTo.WorldState.InterpolateBase2(from.WorldState, to.WorldState, (float)(tick - from.Time) / (to.Time - from.Time));

    private GameState? Find(int tick) => tick >= 0 && _history[tick % _history.Length] is { } state && state.Time == tick ? state : null;

    private GameState? FindPreviousValidState(int tick, int minTick)
    {
        for (tick = Math.Min(tick, _maxTick); tick >= Math.Max(0, minTick); tick--)
        {
            if (Find(tick) is { } state) return state;
        }

        return null;
    }

    private GameState? FindNextValidState(int tick, int maxTick)
    {
        for (tick = Math.Max(tick, maxTick - _history.Length); tick <= maxTick; tick++)
        {
            if (Find(tick) is { } state) return state;
        }

        return null;
    }
}
