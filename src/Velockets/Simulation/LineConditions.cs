namespace Velockets.Simulation;

/// <summary>How good a simulated line is. The default is a perfect one.</summary>
public readonly record struct LineConditions
{
    /// <summary>Milliseconds that every datagram takes, one way.</summary>
    public int Delay { get; init; }

    /// <summary>Up to so many milliseconds more, at random: datagrams closer together than this overtake each other.</summary>
    public int Jitter { get; init; }

    /// <summary>Share of datagrams that never arrive, 0 to 1.</summary>
    public double Loss { get; init; }

    /// <summary>Share of datagrams that arrive twice.</summary>
    public double Doubling { get; init; }
}
