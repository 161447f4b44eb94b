using System.Globalization;
using Engine;

namespace VX.NativeServices;

/// <summary>
/// Tells the statistics at even times that somebody still plays, so often and so long after the first start as its settings say. Add it to
/// an object of its own, which goes with the last beat.
/// </summary>
public sealed class Heartbeat : Component
{
    private const string EventName = "heartbeat";
    private const string StartDayHeartbeatKey = "tallyo_StartDayHeartbeat";
    private const string CountBeatsKey = "tallyo_CountBeats";
    private const string TimeSinceLastHeartbeatKey = "tallyo_TimeSinceLastHeartbeat";

    private readonly Dictionary<string, object?> _properties = [];
    private Tallyo? _tallyo;
    private Settings _settings = new(0, 0, default);
    private DateTimeOffset _end;
    private int _totalBeatsCount;
    private float _timeSinceLastHeartbeat;

    /// <param name="TickPeriod">Seconds from beat to beat.</param>
    /// <param name="BeatsLimit">So many in all, over all starts of the game.</param>
    /// <param name="TimesLimit">So long after the first one.</param>
    /// <param name="CustomProperties">Go with every beat.</param>
    public sealed record Settings(
        int TickPeriod, int BeatsLimit, TimeSpan TimesLimit, IReadOnlyDictionary<string, object?>? CustomProperties = null);

    private bool IsCompleted => _totalBeatsCount >= _settings.BeatsLimit || _end <= DateTimeOffset.UtcNow;

    /// <summary>Begins, or goes on where the last run of the game has stopped.</summary>
    public void Init(Tallyo tallyo, Settings settings)
    {
        (_tallyo, _settings) = (tallyo, settings);
        var preferences = Runtime.Preferences;
        if (!preferences.Has(StartDayHeartbeatKey))
        {
            preferences.SetString(StartDayHeartbeatKey, DateTimeOffset.UtcNow.ToString(CultureInfo.InvariantCulture));
            preferences.Flush();
        }

        // A text that is no date is long ago.
        DateTimeOffset.TryParse(preferences.GetString(StartDayHeartbeatKey), CultureInfo.InvariantCulture, out var start);
        _end = start + settings.TimesLimit;
        _totalBeatsCount = preferences.GetInt(CountBeatsKey);
        if (_totalBeatsCount == 0) Beat();
        _timeSinceLastHeartbeat = preferences.GetFloat(TimeSinceLastHeartbeatKey);
        if (IsCompleted) SceneObject.Destroy();
    }

    protected override void OnCreated() => SceneObject.KeepAcrossScenes();

    protected override void OnLateUpdate()
    {
        if (_tallyo is null) return;
        _timeSinceLastHeartbeat += Runtime.Clock.DeltaTime;
        if (IsCompleted) SceneObject.Destroy();
        else if (_timeSinceLastHeartbeat >= _settings.TickPeriod) Beat();
    }

    protected override void OnDestroyed()
    {
        if (_tallyo is null) return;
        Runtime.Preferences.SetFloat(TimeSinceLastHeartbeatKey, _timeSinceLastHeartbeat);
        Runtime.Preferences.Flush();
    }

    private void Beat()
    {
        _properties.Clear();
        _properties["counter"] = _totalBeatsCount;
        foreach (var (key, value) in _settings.CustomProperties ?? new Dictionary<string, object?>()) _properties[key] = value;
        _tallyo!.TrackEvent(EventName, _properties);
        (_totalBeatsCount, _timeSinceLastHeartbeat) = (_totalBeatsCount + 1, 0);
        Runtime.Preferences.SetInt(CountBeatsKey, _totalBeatsCount);
        Runtime.Preferences.Flush();
    }
}
