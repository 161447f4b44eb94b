using Engine;

namespace VX.ResourceSystem;

/// <summary>
/// One load: built by a provider, queued and started by the <see cref="ResourceSystem"/>, finished by whoever did the work.
/// Completing, cancelling and other priorities may come from any thread.
/// </summary>
public abstract class ResourceRequest
{
    private volatile ResourceRequest _target;
    private OnProgress? _onProgress;
    private volatile Exception? _error;
    private volatile RequestPriority _priority;
    private volatile bool _isCanceled;
    private volatile bool _isInProgress;
    private volatile bool _isFinished;

    protected ResourceRequest(OnProgress? onProgress, RequestPriority priority) =>
        (_target, _onProgress, _priority) = (this, onProgress, priority);

    /// <summary>Raised before the caller's response; one failing subscriber does not keep the news from the others.</summary>
    public event Action? Completed { add => _target.Done += value; remove => _target.Done -= value; }

    public event Action? Canceled { add => _target.GivenUp += value; remove => _target.GivenUp -= value; }

    public event Action<RequestPriority>? PriorityChanged { add => _target.Moved += value; remove => _target.Moved -= value; }

    private event Action? Done;

    private event Action? GivenUp;

    private event Action<RequestPriority>? Moved;

    public OnProgress? OnProgress { get => _target._onProgress; set => _target._onProgress = value; }

    public Exception? Error => _target._error;

    public RequestPriority Priority
    {
        get => _target._priority;
        set
        {
            if (_target._priority == value) return;
            _target._priority = value;
            _target.OnPriorityChanged(value);
        }
    }

    public bool IsCanceled => _target._isCanceled;

    public bool IsInProgress { get => _target._isInProgress; set => _isInProgress = value; }

    public bool IsFinished { get => _target._isFinished; set => _isFinished = value; }

    public bool Success => IsFinished && Error is null;

    public bool HasErrors => Error is not null;

    /// <summary>Begins the work and returns; set by the provider that builds the request.</summary>
    public Action? ProcessAction { get; set; }

    /// <summary>The request that this one stands for; usually itself.</summary>
    protected ResourceRequest Target => _target;

    public virtual void ProcessRequest()
    {
        if (_target != this)
        {
            _target.ProcessRequest();
            return;
        }

        IsInProgress = true;
        (ProcessAction ?? throw new InvalidOperationException($"Nobody said how \"{GetKey()}\" is to be processed."))();
    }

    /// <summary>
    /// Gives the request up. One that waits is never started and never answers; one that runs ends as if nothing had happened.
    /// </summary>
    public virtual void Cancel()
    {
        if (_target != this)
        {
            _target.Cancel();
            return;
        }

        IsInProgress = false;
        _isCanceled = true;
        OnCancel();
    }

    /// <summary>Names what is loaded.</summary>
    public virtual string GetKey() => "Undefined";

    public virtual void Complete() => Finish();

    public virtual void Complete(Exception? error)
    {
        _error = error;
        Finish();
    }

    /// <summary>From now on this is only a handle for another request, which answers the caller itself.</summary>
    protected void StandFor(ResourceRequest other) => _target = other;

    protected virtual void OnComplete()
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(Done))
        {
            try
            {
                subscriber();
            }
            catch (Exception exception)
            {
                EngineLog.Error($"Error in handler '{subscriber.Method.Name}' : {exception.Message}\n{exception.StackTrace}");
            }
        }
    }

    protected virtual void OnCancel() => GivenUp?.Invoke();

    protected virtual void OnPriorityChanged(RequestPriority priority) => Moved?.Invoke(priority);

    private void Finish()
    {
        IsInProgress = false;
        IsFinished = true;
        OnComplete();
    }
}
