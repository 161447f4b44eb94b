using System.Text;

namespace VX.ResourceSystem;

/// <summary>
/// Starts requests one after another on a thread of its own, the most urgent first and never more at once than allowed, and knows the
/// providers that make them.
/// </summary>
public sealed class ResourceSystem : IDisposable
{
    private readonly object _lock = new();
    private readonly RequestQueue _requestQueue = new();
    private readonly HashSet<ResourceRequest> _activeRequests = new(ReferenceEqualityComparer.Instance);
    private volatile uint _maxRequestsCount;
    private volatile bool _isQueueProcessingPaused;
    private volatile bool _disposed;

    public ResourceSystem(uint maxRequestsCount)
    {
        _maxRequestsCount = maxRequestsCount;
        new Thread(RunWorkingThread) { IsBackground = true }.Start();
    }

    /// <summary>Hears what the library tells of itself, if somebody wants to know.</summary>
    public static Action<string>? LogFunction { get; set; }

    public uint MaxRequestsCount { get => _maxRequestsCount; set => _maxRequestsCount = value; }

    public bool IsQueueProcessingPaused => _isQueueProcessingPaused;

    public Dictionary<Type, ResourceProvider> ResourceProviders { get; } = [];

    public int ActiveRequestsCount
    {
        get
        {
            lock (_activeRequests) return _activeRequests.Count;
        }
    }

    public int QueuedRequestsCount => _requestQueue.Count;

    public static void Log(string message) => LogFunction?.Invoke(message);

    /// <summary>What runs goes on; nothing new starts.</summary>
    public void PauseQueueProcessing()
    {
        lock (_lock) _isQueueProcessingPaused = true;
    }

    public void ResumeQueueProcessing()
    {
        _isQueueProcessingPaused = false;
        NotifyWorkingThread();
    }

    /// <summary>A provider takes the place of another one of its class.</summary>
    public void Bind(ResourceProvider provider)
    {
        ResourceProviders[provider.GetType()] = provider;
        provider.Bind(this);
    }

    /// <summary>Finds a provider by exactly its class.</summary>
    public TResourceProvider GetResourceProvider<TResourceProvider>() where TResourceProvider : ResourceProvider =>
        ResourceProviders.GetValueOrDefault(typeof(TResourceProvider)) as TResourceProvider
        ?? throw new InvalidOperationException($"'{typeof(TResourceProvider).Name}' not binded to resource system");

    /// <summary>From any thread.</summary>
    public void AddRequest(ResourceRequest request)
    {
        _requestQueue.Enqueue(request);
        NotifyWorkingThread();
    }

    public string DumpState()
    {
        var text = new StringBuilder();
        text.Append($"ResourceSystem. ActiveLoadings: {ActiveRequestsCount}; MaxRequestsCout: {MaxRequestsCount}, Queue: {QueuedRequestsCount}\n");
        foreach (var (type, provider) in ResourceProviders) text.Append($"[{type.Name}]: {provider}\n");
        return text.ToString();
    }

    /// <summary>Requests that still wait are dropped without an answer; running ones end as they will.</summary>
    public void Dispose()
    {
        if (_disposed) return;
        _disposed = true;
        NotifyWorkingThread();
        _requestQueue.Dispose();
        foreach (var provider in ResourceProviders.Values) (provider as IDisposable)?.Dispose();
    }

    private void RunWorkingThread()
    {
        while (true)
        {
            lock (_lock)
            {
                if (_disposed) return;
                if (IsQueueProcessingPaused || QueuedRequestsCount == 0 || ActiveRequestsCount >= MaxRequestsCount)
                {
                    Monitor.Wait(_lock);
                    continue;
                }
            }

            if (_requestQueue.Dequeue() is { } request) Start(request);
        }
    }

    private void Start(ResourceRequest request)
    {
        lock (_activeRequests) _activeRequests.Add(request);
        request.Completed += Release;
        request.Canceled += Release;
        try
        {
            request.ProcessRequest();
        }
        catch (Exception exception)
        {
            Fail(exception);
        }

        void Release()
        {
            lock (_activeRequests) _activeRequests.Remove(request);
            NotifyWorkingThread();
        }

        void Fail(Exception exception)
        {
            try
            {
                request.Complete(exception);
            }
            catch (Exception failure)
            {
                // The caller's own callback fails: the others' requests go on.
                Engine.EngineLog.Report(failure);
            }
        }
    }

    private void NotifyWorkingThread()
    {
        lock (_lock) Monitor.Pulse(_lock);
    }
}
