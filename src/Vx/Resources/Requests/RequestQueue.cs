namespace VX.ResourceSystem;

/// <summary>Waiting requests: the most urgent first, then in the order in which they came. Cancelled ones leave by themselves.</summary>
public sealed class RequestQueue : IDisposable
{
    private readonly SortedSet<QueueItem> _queue = [];
    private readonly Lock _lock = new();
    private ulong _requestsCounter;

    public int Count
    {
        get
        {
            lock (_lock) return _queue.Count;
        }
    }

    public void Enqueue(ResourceRequest request)
    {
        lock (_lock)
        {
            var item = new QueueItem(request, ++_requestsCounter, this);
            _queue.Add(item);
            // Whoever was quick enough to cancel it before somebody listened.
            if (request.IsCanceled) Remove(item);
        }
    }

    public ResourceRequest? Dequeue()
    {
        lock (_lock)
        {
            if (_queue.Min is not { } first) return null;
            Remove(first);
            return first.Request;
        }
    }

    public void Dispose()
    {
        lock (_lock) _queue.Clear();
    }

    private void Remove(QueueItem item)
    {
        lock (_lock)
        {
            item.Unsubscribe();
            _queue.Remove(item);
        }
    }

    /// <summary>Its place follows from the priority that it had, so it leaves before it gets the new one.</summary>
    private void Move(QueueItem item)
    {
        lock (_lock)
        {
            if (!_queue.Remove(item)) return;
            item.TakePriority();
            _queue.Add(item);
        }
    }

    private sealed class QueueItem : IComparable<QueueItem>
    {
        private readonly ulong _order;
        private readonly Action _onRequestCanceled;
        private readonly Action<RequestPriority> _onPriorityChanged;
        private RequestPriority _priority;

        public QueueItem(ResourceRequest request, ulong order, RequestQueue queue)
        {
            (Request, _order) = (request, order);
            request.Canceled += _onRequestCanceled = () => queue.Remove(this);
            request.PriorityChanged += _onPriorityChanged = _ => queue.Move(this);
            TakePriority();
        }

        public ResourceRequest Request { get; }

        public void TakePriority() => _priority = Request.Priority;

        public void Unsubscribe()
        {
            Request.Canceled -= _onRequestCanceled;
            Request.PriorityChanged -= _onPriorityChanged;
        }

        public int CompareTo(QueueItem? other) =>
            _priority == other!._priority ? _order.CompareTo(other._order) : other._priority.CompareTo(_priority);
    }
}
