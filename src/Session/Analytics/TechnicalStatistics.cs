namespace Session.Analytics;

/// <summary>What is measured during a match.</summary>
internal enum Figure
{
    FrameTime,
    Ping,
    IncomingTraffic,
    OutgoingTraffic,
    SimulationTick,
    ReplicationTick,
    PacketLoss,
    Latency,
    Mispredict,
    TimePad,
    TimePadDelta,
}

/// <summary>Samples of every <see cref="Figure"/>: all of them, or only the latest.</summary>
internal sealed class TechnicalStatistics
{
    private readonly List<float>[] _samples;

    /// <summary>Where each figure's oldest sample lies, once there is no more room. Null where the room grows.</summary>
    private readonly int[]? _oldest;

    private TechnicalStatistics(Func<Figure, int> capacity, bool isLooped)
    {
        _samples = Array.ConvertAll(Enum.GetValues<Figure>(), figure => new List<float>(capacity(figure)));
        _oldest = isLooped ? new int[_samples.Length] : null;
    }

    /// <summary>A sorted copy, which later samples leave alone.</summary>
    public SortedSamples this[Figure figure] => new(_samples[(int)figure]);

    public static TechnicalStatistics Growing(int capacity) => new(_ => capacity, isLooped: false);

    /// <summary>
    /// As many samples as a client with 30 frames a second has in that time, so that the figures of all clients stand on the same number. A
    /// faster one's reach back less far.
    /// </summary>
    public static TechnicalStatistics Looped(int seconds) =>
        new(figure => seconds * figure switch { Figure.FrameTime => 30, Figure.Ping => 2, _ => 20 }, isLooped: true);

    public void Add(Figure figure, float value)
    {
        var samples = _samples[(int)figure];
        if (_oldest is null || samples.Count < samples.Capacity)
        {
            samples.Add(value);
            return;
        }

        ref var oldest = ref _oldest[(int)figure];
        samples[oldest] = value;
        oldest = (oldest + 1) % samples.Count;
    }

    public void MergeWith(TechnicalStatistics other)
    {
        for (var index = 0; index < _samples.Length; index++) _samples[index].AddRange(other._samples[index]);
    }

    public void Clear()
    {
        foreach (var samples in _samples) samples.Clear();
    }
}
