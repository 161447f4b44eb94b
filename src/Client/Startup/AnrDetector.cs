using System.Diagnostics;
using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Startup;

/// <summary>
/// Notices from a thread of its own when the main thread hangs, and reports with the last mark where it did: see
/// <see cref="AnrProfiler"/>.
/// </summary>
public sealed class AnrDetector : IDisposable
{
    private readonly IAnalyticsService? _analyticsService;
    private readonly int _anrDurationMsCriterion;
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();
    private readonly ManualResetEventSlim _stop = new();
    private volatile string _lastTag = "";
    private long _lastElapsedTime;
    private bool _frozen;
    private long _anrDuration;

    public AnrDetector(IAnalyticsService? analyticsService, int anrDurationMsCriterion, int checkFrequency)
    {
        (_analyticsService, _anrDurationMsCriterion) = (analyticsService, anrDurationMsCriterion);
        var thread = new Thread(() =>
        {
            while (!_stop.Wait(checkFrequency)) Check();
        });
        (thread.IsBackground, thread.Name) = (true, "Freeze detector");
        thread.Start();
    }

    public void Update(string tag)
    {
        // Many times a frame: the watcher may see a time with the tag before it, and that is near enough.
        Volatile.Write(ref _lastElapsedTime, _stopwatch.ElapsedMilliseconds);
        _lastTag = tag;
    }

    /// <summary>Time that the program pauses is no freeze.</summary>
    public void Pause(bool pause)
    {
        if (pause) _stopwatch.Stop();
        else _stopwatch.Start();
    }

    public void Dispose() => _stop.Set();

    private void Check()
    {
        var tag = _lastTag;
        var elapsed = _stopwatch.ElapsedMilliseconds - Volatile.Read(ref _lastElapsedTime);
        if (elapsed > _anrDurationMsCriterion)
        {
            if (!_frozen)
            {
                _frozen = true;
                Send("anr_start", "tag", tag);
                Log.Warning($"ANR has been detected during '{tag}'!");
            }

            _anrDuration = elapsed;
        }
        else if (_frozen)
        {
            _frozen = false;
            Log.Warning($"ANR duration was {_anrDuration}!");
            Send("anr_finish", "duration", _anrDuration);
        }
    }

    private void Send(string eventName, string parameter, object value)
    {
        try
        {
            _analyticsService?.SendEvent(eventName, new Dictionary<string, object> { [parameter] = value }, flush: true);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
