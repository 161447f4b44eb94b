using System.Diagnostics;

namespace Engine;

/// <summary>
/// Everything that belongs to one main thread: scenes, clock, and the order of a frame. The program makes one at start-up and
/// steps it; a test makes its own and steps it with simulated time.
/// </summary>
public sealed class Runtime : IDisposable
{
    [ThreadStatic]
    private static Runtime? _current;

    private readonly Runtime? _outer;
    private readonly SynchronizationContext? _outerContext;
    private readonly List<(EngineObject Target, double At)> _ending = [];
    private long _lastStep = Stopwatch.GetTimestamp();

    /// <summary>Makes this the current runtime of the calling thread, until it is disposed.</summary>
    public Runtime()
        : this(isCurrent: true)
    {
    }

    private Runtime(bool isCurrent)
    {
        MainThread = new MainThread();
        if (isCurrent)
        {
            _outer = _current;
            _current = this;
            _outerContext = SynchronizationContext.Current;
            SynchronizationContext.SetSynchronizationContext(MainThread);
        }

        Layout = new LayoutQueue(this);
        Pointers = new Pointers(this);
        Scenes = new SceneList(this);
        Routines = new Routines(Clock);
        Tweens = new Tweens(Clock);
    }

    /// <summary>
    /// For scenes that nobody steps, such as a match's physics: whoever owns them may work with them on any thread, one at a time.
    /// </summary>
    public static Runtime CreateApart() => new(isCurrent: false);

    /// <summary>The runtime of the calling thread.</summary>
    public static Runtime Current => _current ?? throw new InvalidOperationException("No runtime was started on this thread.");

    /// <summary>Window and input devices report here, before any component runs.</summary>
    public event Action? InputPhase;

    /// <summary>Scenes stand still and are laid out: the time to draw.</summary>
    public event Action? DrawPhase;

    public FrameClock Clock { get; } = new();

    public SceneList Scenes { get; }

    /// <summary>Where scenes are loaded from by name.</summary>
    public ContentLibrary? Content { get; set; }

    /// <summary>In memory only until the program names a file.</summary>
    public StoredPreferences Preferences { get; set; } = new();

    public MainThread MainThread { get; }

    /// <summary>The updates of this frame are over: whoever waits for one gets it in the next frame.</summary>
    public bool HasUpdated { get; private set; }

    public Routines Routines { get; }

    public Tweens Tweens { get; }

    public LayoutQueue Layout { get; }

    public Pointers Pointers { get; }

    public ITextMeasure TextMeasure { get; set; } = new EvenTextMeasure();

    /// <summary>The one generator for what need not be repeatable; give it a seed in tests.</summary>
    public Random Random { get; set; } = new();

    public ScreenFacts Screen { get; } = new();

    public GraphicsChoices Graphics { get; } = new();

    public InputState Input { get; } = new();

    /// <summary>Silent until a process with a loudspeaker installs one.</summary>
    public ISoundDevice Sound { get; set; } = new SilentSoundDevice();

    public IOutside Outside { get; set; } = new NothingOutside();

    public bool HasFocus { get; private set; } = true;

    public bool IsPaused { get; private set; }

    public bool IsQuitting { get; private set; }

    /// <summary>Set where a closed window costs the player something. True where he is asked first.</summary>
    public Func<bool>? AsksBeforeClosing { get; set; }

    /// <summary>Somebody looks at this runtime: what only moves for the eye moves.</summary>
    public bool IsDrawn { get; set; }

    internal List<Animator> Animators { get; } = [];

    internal StepRunner Steps { get; } = new();

    /// <summary>All enabled components of a class marked with <see cref="TrackedAttribute"/>, in no order.</summary>
    public ReadOnlySpan<T> Tracked<T>() where T : Component => Steps.Tracked<T>();

    /// <summary>One frame, as long as the real time since the last one.</summary>
    public void Step() => Step(null);

    /// <summary>One frame of a given length; null for the real time.</summary>
    public void Step(double? seconds)
    {
        var now = Stopwatch.GetTimestamp();
        var passed = Stopwatch.GetElapsedTime(_lastStep, now).TotalSeconds;
        _lastStep = now;
        if (seconds is { } length) Step(length, float.MaxValue);
        else Step(passed, FrameClock.LongestDelta);
    }

    /// <summary>Steps frames at the clock's target rate until somebody calls <see cref="Quit"/>.</summary>
    public void Run() => RunUntil(static () => false);

    /// <summary>The same, but no longer than until something has come about.</summary>
    public void RunUntil(Func<bool> isDone)
    {
        while (!isDone() && !IsQuitting)
        {
            Step();
            WaitForNextFrame();
        }
    }

    /// <summary>After a <see cref="Step()"/>: sleeps for what the clock's target rate leaves of the frame.</summary>
    public void WaitForNextFrame()
    {
        if (Clock.TargetRate <= 0) return;
        var rest = TimeSpan.FromSeconds(1.0 / Clock.TargetRate) - Stopwatch.GetElapsedTime(_lastStep);
        if (rest > TimeSpan.Zero) Thread.Sleep(rest);
    }

    /// <summary>
    /// Opens a web page in the system's browser. Addresses come from news and catalogs, so anything but http and https is refused.
    /// </summary>
    public bool OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps))
        {
            Outside.Open(uri);
            return true;
        }

        EngineLog.Warning($"\"{address}\" is no web address and is not opened.");
        return false;
    }

    public void SetFocus(bool hasFocus)
    {
        if (HasFocus == hasFocus) return;
        HasFocus = hasFocus;
        Tell(hasFocus ? Engine.Step.Focused : Engine.Step.Unfocused);
    }

    public void SetPaused(bool isPaused)
    {
        if (IsPaused == isPaused) return;
        IsPaused = isPaused;
        Tell(isPaused ? Engine.Step.Paused : Engine.Step.Resumed);
    }

    /// <summary>The player closes the window.</summary>
    public void Close()
    {
        if (AsksBeforeClosing?.Invoke() != true) Quit();
    }

    /// <summary>Tells every component that the program ends, and lets <see cref="Run"/> return.</summary>
    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Tell(Engine.Step.Quit);
    }

    public void Dispose()
    {
        if (_current != this) return;
        Scenes.End();
        SynchronizationContext.SetSynchronizationContext(_outerContext);
        _current = _outer;
    }

    internal void DestroyLater(EngineObject target, float delay) => _ending.Add((target, delay > 0 ? Clock.Time + delay : 0));

    private void Step(double seconds, float longestDelta)
    {
        Clock.Advance(seconds, longestDelta);
        InputPhase?.Invoke();
        Pointers.Update();
        Steps.RunUpdates();
        HasUpdated = true;
        MainThread.Pump();
        Routines.Resume();
        for (var index = 0; index < Animators.Count; index++) Animators[index].Step();
        Tweens.Update();
        Steps.RunLateUpdates();
        HasUpdated = false;
        Layout.Run();
        Routines.ResumeAtEndOfFrame();
        EndObjects();
        // Once more for what the last steps changed.
        Layout.Run();
        foreach (var canvas in Tracked<Canvas>()) canvas.Collect();
        DrawPhase?.Invoke();
        Input.EndFrame();
    }

    private void EndObjects()
    {
        var kept = 0;
        for (var index = 0; index < _ending.Count; index++)
        {
            var (target, at) = _ending[index];
            if (target.IsDestroyed) continue;
            if (at > Clock.Time) _ending[kept++] = (target, at);
            else if (target is SceneObject sceneObject) sceneObject.DestroyNow();
            else ((Component)target).DestroyNow();
        }

        _ending.RemoveRange(kept, _ending.Count - kept);
    }

    private void Tell(Step step)
    {
        var all = new List<Component>();
        foreach (var root in Scenes.Persistent.Roots) root.GetComponentsInChildren(false, all);
        foreach (var scene in Scenes.All)
        {
            foreach (var root in scene.Roots) root.GetComponentsInChildren(false, all);
        }

        foreach (var component in all)
        {
            if (!component.IsDestroyed) component.Run(step);
        }
    }
}
