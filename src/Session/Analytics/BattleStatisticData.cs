/*
 * Turns the samples of a match into named figures for an analytics event. The private constructor
 * writes what both kinds of report share, and OfMatch or OfLastSeconds then adds the frame rates,
 * each in its own way. Except for the frame rates, numbers lose their fraction on the way in.
 */
namespace Session.Analytics;

/// <summary>How well a match has run during some time, in the figures that the analytics know.</summary>
public sealed class BattleStatisticData
{
    private static readonly int[] Quartiles = [5, 25, 50, 75, 95];
    /// <summary>
    /// 0, 5, 10 and so on up to 100, which makes 21 figures for each name.
    /// </summary>
    private static readonly int[] Twentieths = [.. Enumerable.Range(0, 21).Select(step => 5 * step)];

    private readonly Dictionary<string, object> _figures = [];

    /// <summary>
    /// With empty stepPercentiles the two tick times get only their maximum and average.
    /// </summary>
    private BattleStatisticData(string gameId, string period, TechnicalStatistics samples, int[] stepPercentiles)
    {
        (GameId, _figures["period"]) = (gameId, period);
        _figures["in_traffic"] = (long)samples[Figure.IncomingTraffic].Sum;
        _figures["out_trafic"] = (long)samples[Figure.OutgoingTraffic].Sum;
        Describe(samples[Figure.SimulationTick], "simulation_time", "simulation_time_percentile", stepPercentiles);
        Describe(samples[Figure.ReplicationTick], "replication_time", "replication_time_percentile", stepPercentiles);

        var (ping, loss, latency) = (samples[Figure.Ping], samples[Figure.PacketLoss], samples[Figure.Latency]);
        Describe(ping, "ping", "ping_percentile_", Quartiles);
        Describe(loss, "packet_loss", "packetloss_percentile_", Quartiles);
        (_figures["ping_med"], _figures["packet_loss_med"]) = ((int)ping.Median, (int)loss.Median);
        _figures["latency_avg"] = (int)latency.Average;
        AddPercentiles(latency, "latency_percentile_", Quartiles);
        AddPercentiles(samples[Figure.TimePad], "timepad", Quartiles);
        AddPercentiles(samples[Figure.TimePadDelta], "timepad_delta", Quartiles);
        _figures["mispredict_count"] = (int)samples[Figure.Mispredict].Sum;
    }

    public string GameId { get; }

    /// <summary>
    /// Stays 0 when a match had no frames, and the figures then have no fps entries.
    /// </summary>
    public float FpsMedian { get; private set; }

    /// <summary>By the names of the event's parameters.</summary>
    public IReadOnlyDictionary<string, object> Figures => _figures;

    /// <summary>Its percentiles are those of the frames' times: a low one names a high rate.</summary>
    internal static BattleStatisticData OfMatch(string gameId, string period, TechnicalStatistics samples)
    {
        var (data, times) = (new BattleStatisticData(gameId, period, samples, Twentieths), samples[Figure.FrameTime]);
        // Without frames there is no rate, and 0 would be the worst of all.
        if (times.Max <= 0) return data;
        // The longest frame gives the least rate: 0.05 s is 20 frames a second. The average is the
        // rate of the mean time, so frames of 0.01 s and 0.03 s give 50.
        data.SetFps(Rate(times.Max, 1), Rate(times.Average, 1), Rate(times.Median, 1));
        foreach (var key in Twentieths) data._figures["fps_percentile_" + key] = Rate(times.GetPercentile(key), 0);
        return data;
    }

    internal static BattleStatisticData OfLastSeconds(string gameId, int seconds, TechnicalStatistics samples)
    {
        var data = new BattleStatisticData(gameId, "last_" + seconds, samples, []);
        // Here each frame becomes a rate first, so a low percentile is a low rate, and frames of
        // 0.01 s and 0.03 s average 66 (100 and 33, cut from 66.5). Rounding to 3 places before
        // the cut matters: 1/60 s as a float gives slightly less than 60, which would otherwise
        // become 59.
        var rates = samples[Figure.FrameTime].Select(time => MathF.Truncate(Rate(time, 3)));
        data.SetFps(rates.Min, MathF.Truncate(rates.Average), rates.Median);
        data.AddPercentiles(rates, "fps_percentile_", Quartiles);
        return data;
    }

    /// <summary>0, rather than infinite, for a frame that took no time.</summary>
    private static float Rate(float seconds, int decimals) => seconds > 0 ? (float)Math.Round(1.0 / seconds, decimals) : 0;

    private void SetFps(float least, float average, float median) =>
        (_figures["fps_min"], _figures["fps_avg"], _figures["fps_med"], FpsMedian) = (least, average, median, median);

    private void Describe(SortedSamples samples, string name, string percentileName, int[] percentiles)
    {
        (_figures[name + "_max"], _figures[name + "_avg"]) = ((int)samples.Max, (int)samples.Average);
        AddPercentiles(samples, percentileName, percentiles);
    }

    /// <summary>
    /// The number is appended to the name as it is, so a separator must be part of the name:
    /// "ping_percentile_" gives ping_percentile_95, "timepad" gives timepad95.
    /// </summary>
    private void AddPercentiles(SortedSamples samples, string name, int[] percentiles)
    {
        foreach (var key in percentiles) _figures[name + key] = (int)samples.GetPercentile(key);
    }
}
