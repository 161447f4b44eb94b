using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;
using Tharn.Common.Logger;

namespace Client.Profiling;

/// <summary>
/// Measures named sections of the main thread's frames in the running game: mark one with <see cref="Measure"/>, or with
/// <see cref="BeginSample"/> and <see cref="EndSample"/>. Its page is the widget <see cref="GameProfilerWidget"/>.
/// </summary>
public static class GameProfiler
{
    private const int HistoryLimit = 50_000;
    private const int KeptFrames = 40_000;

    private static readonly Stack<TimeSample> IncompleteSamples = new(100);
    private static readonly Queue<TimeSampleCollection> FrameHistory = new();
    private static readonly Stack<TimeSampleCollection> FramePool = new();
    private static readonly List<GameProfilerData> Results = new(100);
    private static readonly Dictionary<string, InternalProfilerData> ResultMap = new(100);

    private static TimeSampleCollection _currentFrame = new();
    private static int _frameCount;
    private static SceneObject? _screen;

    /// <summary>Somebody looks at it: sections of every frame are worth their time only then.</summary>
    public static bool IsOpen => _screen.IsAlive() && _screen.Runtime == Runtime.Current;

    /// <summary>Opens the page once; it stays.</summary>
    public static void Init(IResourceProvider resourceProvider, Transform? uiRoot)
    {
        if (IsOpen) return;
        var owner = new SceneObject("Profiler");
        owner.KeepAcrossScenes();
        if (resourceProvider.GetPrefabSync("gameprofiler.prefab", owner) is not { } template) return;
        Reset();
        _screen = template.Instantiate(uiRoot);
        if (uiRoot is null) _screen.KeepAcrossScenes();
    }

    /// <summary>Measures until it is disposed, while the page is open.</summary>
    public static Section Measure(string name)
    {
        if (!IsOpen) return default;
        BeginSample(name);
        return new Section(true);
    }

    public static void BeginSample(string name) => IncompleteSamples.Push(new TimeSample(name, Stopwatch.GetTimestamp()));

    /// <summary>Of the section that was begun last.</summary>
    public static void EndSample()
    {
        var (name, start) = IncompleteSamples.Pop();
        _currentFrame.Add(new TimeSample(name, Stopwatch.GetTimestamp() - start));
    }

    /// <summary>Closes a frame.</summary>
    public static void ProcessFrame()
    {
        _frameCount++;
        if (IncompleteSamples.Count > 0)
        {
            Log.Error($"Incomplete game profiler samples: {IncompleteSamples.Count}. Frame discarded.");
            IncompleteSamples.Clear();
            _currentFrame.Clear();
            return;
        }

        if (_currentFrame.Count == 0) return;
        _currentFrame.FrameNumber = Runtime.Current.Clock.Frame;
        FrameHistory.Enqueue(_currentFrame);
        _currentFrame = FramePool.TryPop(out var used) ? used : new TimeSampleCollection();
        if (FrameHistory.Count != HistoryLimit) return;
        Log.Error("Frame history limit is reached (50k), discarding first 10k frames...");
        while (FrameHistory.Count > KeptFrames)
        {
            var old = FrameHistory.Dequeue();
            old.Clear();
            FramePool.Push(old);
        }
    }

    /// <summary>All that was measured since the last call, by section.</summary>
    /// <param name="frameCount">Frames since then, also those without any section.</param>
    public static List<GameProfilerData> GatherData(out int frameCount)
    {
        Results.Clear();
        ResultMap.Clear();
        (frameCount, _frameCount) = (_frameCount, 0);
        while (FrameHistory.TryDequeue(out var frame))
        {
            foreach (var (name, ticks) in frame)
            {
                ref var data = ref CollectionsMarshal.GetValueRefOrAddDefault(ResultMap, name, out var isKnown);
                if (!isKnown) data = InternalProfilerData.New;
                data.Add(ticks, frame.FrameNumber);
            }
        }

        foreach (var (name, data) in ResultMap)
        {
            var whole = data;
            whole.CloseFrame();
            Results.Add(whole.ToResult(name));
        }

        return Results;
    }

    /// <summary>Forgets everything, for the next game of the process.</summary>
    internal static void Reset()
    {
        IncompleteSamples.Clear();
        FrameHistory.Clear();
        _currentFrame.Clear();
        _frameCount = 0;
    }

    public readonly struct Section(bool isMeasured) : IDisposable
    {
        public void Dispose()
        {
            if (isMeasured) EndSample();
        }
    }

    /// <param name="TimerTicks">When it began, or how long it took once it has ended.</param>
    private readonly record struct TimeSample(string Name, long TimerTicks);

    private sealed class TimeSampleCollection() : List<TimeSample>(100)
    {
        public int FrameNumber { get; set; }
    }

    private struct InternalProfilerData
    {
        public static InternalProfilerData New => new() { _minCall = long.MaxValue, _minFrame = long.MaxValue };

        private int _calls;
        private int _frames;
        private int _currentFrame;
        private long _totalCall;
        private long _minCall;
        private long _maxCall;
        private long _totalFrame;
        private long _minFrame;
        private long _maxFrame;
        private long _ticksInFrame;

        public void Add(long ticks, int frame)
        {
            if (_currentFrame != frame) CloseFrame();
            _currentFrame = frame;
            (_calls, _totalCall, _ticksInFrame) = (_calls + 1, _totalCall + ticks, _ticksInFrame + ticks);
            (_minCall, _maxCall) = (Math.Min(_minCall, ticks), Math.Max(_maxCall, ticks));
        }

        public void CloseFrame()
        {
            if (_ticksInFrame == 0) return;
            (_frames, _totalFrame) = (_frames + 1, _totalFrame + _ticksInFrame);
            (_minFrame, _maxFrame) = (Math.Min(_minFrame, _ticksInFrame), Math.Max(_maxFrame, _ticksInFrame));
            _ticksInFrame = 0;
        }

        /// <summary>A section that never took any time has no frames.</summary>
        public readonly GameProfilerData ToResult(string name) => new(
            name, _calls, ToMs((double)_totalCall / _calls), ToMs(_minCall), ToMs(_maxCall), _frames,
            _frames == 0 ? 0 : ToMs((double)_totalFrame / _frames), _frames == 0 ? 0 : ToMs(_minFrame), ToMs(_maxFrame));

        private static double ToMs(double ticks) => ticks / Stopwatch.Frequency * 1000;
    }
}

/// <summary>What one section has taken, in milliseconds. The slowest comes first.</summary>
public readonly record struct GameProfilerData(
    string SampleName, int CallCount, double AverageCallTimeMs, double MinCallTimeMs, double MaxCallTimeMs, int FrameCount,
    double AverageFrameTimeMs, double MinFrameTimeMs, double MaxFrameTimeMs) : IComparable<GameProfilerData>
{
    public int CompareTo(GameProfilerData other) => -AverageFrameTimeMs.CompareTo(other.AverageFrameTimeMs);
}
