using Tharn.Common.History;

namespace Tharn.Net.Gameplay;

public interface IPacketLossStatistic
{
    int LastProcessedTick { get; }

    /// <summary>The share of the last ticks that got lost, from 0 to 1.</summary>
    float PacketLossPercent { get; }

    /// <summary>Counts each tick once.</summary>
    void Add(bool received, int tick);
}

/// <summary>Counts which of the last server ticks arrived. All have, to begin with.</summary>
public sealed class PacketLossStatistic : IPacketLossStatistic
{
    private readonly bool[] _received;
    private readonly History<bool> _history;

    public PacketLossStatistic(int historySize)
    {
        _received = new bool[historySize];
        Array.Fill(_received, true);
        _history = new History<bool>(_received);
    }

    public int LastProcessedTick => _history.LastTick;

    public float PacketLossPercent => 1 - (float)_received.AsSpan().Count(true) / _received.Length;

    public void Add(bool received, int tick)
    {
        if (tick > _history.LastTick) _history.Put(received, tick);
    }
}
