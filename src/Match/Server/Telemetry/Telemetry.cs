using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Server.Tool;

/// <summary>What a game server tells its operators and its monitoring: for the last minute, or as of now.</summary>
public sealed class Telemetry
{
    private const int SaturationP90Threshold = 0;
    private const double UtilizationThreshold = 0.7;

    private static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    private readonly IMetric[] _all;
    private readonly JsonObject _metrics = [];
    private readonly JsonObject _document;
    private readonly StringBuilder _text = new();

    public Telemetry()
    {
        _document = new JsonObject { ["metrics"] = _metrics };

        // Both forms list them in this order.
        _all =
        [
            TickDuration, TickDelta, InstanceTickDuration, ReceivedPacketSize, SentPacketSize, GamesCount, ReservedPlayersCount,
            PlayersCount, Utilization, Saturation, FinishedGamesCount, ShuttingDown, UpTime, BranchName, CommitHash, Region, Host, VelHost,
            LobbyId, BuildId, Errors, Warnings, ResultsPending, ResultsRefused, HostGamesRequests, AcceptGameRequests, ExtendGameRequests,
            BuildInfo, CreateGameDuration,
        ];
    }

    /// <summary>Milliseconds of work in a frame of the server.</summary>
    public IntPercentileCounter TickDuration { get; } = new("tick-duration");

    /// <summary>Milliseconds from frame to frame.</summary>
    public IntPercentileCounter TickDelta { get; } = new("tick-delta");

    /// <summary>Milliseconds that one match took in a frame.</summary>
    public IntPercentileCounter InstanceTickDuration { get; } = new("instance-tick-duration");

    public IntPercentileCounter ReceivedPacketSize { get; } = new("received-packet-size");

    public IntPercentileCounter SentPacketSize { get; } = new("sent-packet-size");

    public IntLastCounter GamesCount { get; } = new("games-count");

    public IntLastCounter ReservedPlayersCount { get; } = new("reserved-players-count");

    public IntLastCounter PlayersCount { get; } = new("players-count");

    public UtilizationCounter Utilization { get; } = new("utilization");

    /// <summary>Ticks by which a match lags behind.</summary>
    public IntPercentileCounter Saturation { get; } = new("saturation");

    public IntLastCounter FinishedGamesCount { get; } = new("finished-games-count");

    public IntLastCounter ShuttingDown { get; } = new("shutting-down");

    /// <summary>Seconds.</summary>
    public IntLastCounter UpTime { get; } = new("uptime");

    public StringMetric BranchName { get; } = new("branch-name");

    public StringMetric CommitHash { get; } = new("commit-hash");

    public StringMetric Region { get; } = new("region");

    public StringMetric Host { get; } = new("host");

    public StringMetric VelHost { get; } = new("vel_host");

    public StringMetric LobbyId { get; } = new("lobby_id");

    public StringMetric BuildId { get; } = new("build_id");

    public CapacitorCounter Errors { get; } = new("errors");

    public CapacitorCounter Warnings { get; } = new("warnings");

    /// <summary>1 while results are on their way to the backend.</summary>
    public IntLastCounter ResultsPending { get; } = new("results-pending");

    /// <summary>Results that the backend does not take.</summary>
    public IntLastCounter ResultsRefused { get; } = new("results-refused");

    public CapacitorCounter HostGamesRequests { get; } = new("host-games-requests");

    public CapacitorCounter AcceptGameRequests { get; } = new("accept-game-requests");

    public CapacitorCounter ExtendGameRequests { get; } = new("extend-game-requests");

    public BuildInfoMetric BuildInfo { get; } = new("build_info");

    /// <summary>Milliseconds of each step of putting a match together.</summary>
    public IntPercentileCounter CreateGameDuration { get; } = new("create-game-duration", batchSize: 42);

    /// <summary>
    /// The server should get no more matches for now. Without any it is ready for the next: the figures are those of matches that are over.
    /// </summary>
    public bool HasPerformanceProblems =>
        GamesCount.Value > 0 && (Saturation.Total.P90 > SaturationP90Threshold || Utilization.Value > UtilizationThreshold);

    /// <summary>So many matches fit on this server.</summary>
    public int MaxGames { get; set; } = int.MaxValue;

    public bool IsFull => GamesCount.Value >= MaxGames;

    /// <summary>When somebody was last in a match; null where nobody ever was.</summary>
    public double? LastVisitTime { get; set; }

    /// <summary>Brings the figures of the last minute up to date.</summary>
    public void Prepare(double time)
    {
        foreach (var metric in _all)
        {
            if (metric is IntPercentileCounter percentiles) percentiles.Prepare(time);
            else if (metric is CapacitorCounter events) events.Prepare(time);
        }
    }

    public string Serialize()
    {
        foreach (var metric in _all) metric.Serialize(_metrics);
        return _document.ToJsonString(Indented);
    }

    public string Prometheus()
    {
        // The build comes last.
        foreach (var metric in _all)
        {
            if (metric != BuildInfo) metric.Serialize(_text);
        }

        BuildInfo.Serialize(_text);
        var text = _text.ToString();
        _text.Clear();
        return text;
    }
}
