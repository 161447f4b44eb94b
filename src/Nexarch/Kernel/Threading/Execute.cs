using Nexarch.Common.Logging;

namespace Nexarch.Common.Threading;

/// <summary>Says where an action runs. Whoever awaits a <see cref="Future{T}"/> chooses one for its callback.</summary>
public sealed class Execute
{
    /// <summary>At once, on the thread that hands the action over.</summary>
    public static readonly Execute OnLastThread = new(null, false);

    public static readonly Execute OnNewThread = new(null, true);

    public static readonly Execute OnSystemThreadPool = new(SystemThreadPool.Instance, false);

    private readonly IThreadPool? _threadPool;
    private readonly bool _dedicatedThread;

    public Execute(IThreadPool? threadPool, bool dedicatedThread)
    {
        _threadPool = threadPool;
        _dedicatedThread = dedicatedThread;
    }

    public void Action(Action action)
    {
        if (_dedicatedThread) new Thread(() => RunLogged(action)).Start();
        else if (_threadPool is not null) _threadPool.Schedule(() => RunLogged(action));
        else action();
    }

    /// <summary>On another thread nobody is left to catch an exception, and an uncaught one would end the process.</summary>
    private static void RunLogged(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            LastingLog.Of<Execute>().Error("Action failed.", error);
        }
    }
}

/// <summary>The pool behind an <see cref="Execute"/>.</summary>
public interface IThreadPool
{
    void Schedule(Action action);
}

/// <summary>The runtime's thread pool.</summary>
public sealed class SystemThreadPool : IThreadPool
{
    public static readonly SystemThreadPool Instance = new();

    private SystemThreadPool()
    {
    }

    public void Schedule(Action action) => ThreadPool.QueueUserWorkItem(static state => ((Action)state!)(), action);
}
