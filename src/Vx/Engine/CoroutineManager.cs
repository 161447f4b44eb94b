using System.Collections;
using Engine;

namespace VX.Common.Engine;

/// <summary>
/// Takes work for the main thread from any thread. Actions, then routines, start at the end of the frame in the order in which they
/// came; one that fails holds the rest back until the next frame.
/// </summary>
public sealed class CoroutineManager : SingletonBehavior<CoroutineManager>
{
    private readonly Queue<IEnumerator> _routineQueue = new();
    private readonly Queue<Action> _actionQueue = new();
    private readonly Queue<IEnumerator> _processingRoutineQueue = new();
    private readonly Queue<Action> _processingActionQueue = new();

    private static volatile Reachability _internetReachability;
    private static volatile int _frameCount;
    private static volatile float _realtimeSinceStartup;

    /// <summary>As of the last frame; readable from any thread, as the two below.</summary>
    public static Reachability InternetReachability => _internetReachability;

    public static int FrameCount => _frameCount;

    public static float RealtimeSinceStartup => _realtimeSinceStartup;

    /// <summary>From any thread.</summary>
    public void StartCoroutineInMainThread(IEnumerator routine)
    {
        lock (_routineQueue) _routineQueue.Enqueue(routine);
    }

    /// <summary>From any thread.</summary>
    public void Dispatch(Action? action)
    {
        if (action is null) return;
        lock (_actionQueue) _actionQueue.Enqueue(action);
    }

    /// <summary>Starts it at once; main thread only.</summary>
    public Routine StartCoroutineRequest(IEnumerator routine) => Runtime.Routines.Start(routine, this);

    public void StopCoroutineRequest(IEnumerator routine) => Runtime.Routines.Stop(routine);

    public void StopCoroutineRequest(Routine routine) => routine.Stop();

    public void StopAllCoroutinesRequest() => Runtime.Routines.StopAll(this);

    /// <summary>Nothing is left to do: the component survives scene changes anyhow.</summary>
    public void MakePersistent()
    {
    }

    protected override void OnLateUpdate()
    {
        _internetReachability = Device.Reachability;
        _frameCount = Clock.Frame;
        _realtimeSinceStartup = (float)Clock.RealTime;
        Move(_actionQueue, _processingActionQueue);
        while (_processingActionQueue.TryDequeue(out var action)) action();
        Move(_routineQueue, _processingRoutineQueue);
        while (_processingRoutineQueue.TryDequeue(out var routine))
        {
            // The failure is in the log already.
            if (Runtime.Routines.Start(routine, this).HasFailed) break;
        }
    }

    private static void Move<T>(Queue<T> from, Queue<T> to)
    {
        lock (from)
        {
            while (from.TryDequeue(out var item)) to.Enqueue(item);
        }
    }
}
