using Engine;

namespace VX.ResourceSystem;

/// <summary>
/// One load: built by a provider, queued and started by the <see cref="ResourceSystem"/>, finished by whoever did the work.
/// Completing, cancelling and other priorities may come from any thread.
/// </summary>
public abstract class ResourceRequest(OnProgress? onProgress, RequestPriority priority)
{
    private volatile RequestPriority _priority = priority;
    private volatile bool _isCanceled;
    private volatile bool _isInProgress;
    private volatile bool _isFinished;

    /// <summary>Raised before the caller's response; one failing subscriber does not keep the news from the others.</summary>
    public virtual event Action? Completed;

    public virtual event Action? Canceled;

    public virtual event Action<RequestPriority>? PriorityChanged;

    public virtual OnProgress? OnProgress { get; set; } = onProgress;

    public virtual Exception? Error { get; private set; }

    public virtual RequestPriority Priority
    {
        get => _priority;
        set
        {
            if (_priority == value) return;
            _priority = value;
            OnPriorityChanged(value);
        }
    }

    public virtual bool IsCanceled => _isCanceled;

    public virtual bool IsInProgress { get => _isInProgress; set => _isInProgress = value; }

    public virtual bool IsFinished { get => _isFinished; set => _isFinished = value; }

    public virtual bool Success => IsFinished && Error is null;

    public virtual bool HasErrors => Error is not null;

    /// <summary>Begins the work and returns; set by the provider that builds the request.</summary>
    public Action? ProcessAction { get; set; }

    public virtual void ProcessRequest()
    {
        IsInProgress = true;
        (ProcessAction ?? throw new InvalidOperationException($"Nobody said how \"{GetKey()}\" is to be processed."))();
    }

    /// <summary>Gives the request up: no response comes from here.</summary>
    public virtual void Cancel()
    {
        IsInProgress = false;
        _isCanceled = true;
        OnCancel();
    }

    /// <summary>Names what is loaded.</summary>
    public virtual string GetKey() => "Undefined";

    public virtual void Complete() => Finish();

    public virtual void Complete(Exception? error)
    {
        Error = error;
        Finish();
    }

    protected virtual void OnComplete()
    {
        foreach (var subscriber in Delegate.EnumerateInvocationList(Completed))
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

    protected virtual void OnCancel() => Canceled?.Invoke();

    protected virtual void OnPriorityChanged(RequestPriority priority) => PriorityChanged?.Invoke(priority);

    private void Finish()
    {
        IsInProgress = false;
        IsFinished = true;
        OnComplete();
    }
}
