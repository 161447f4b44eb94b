using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Threading;
using Nexarch.Infrastructure;

namespace Nexarch.Gateways;

/// <summary>A request on its way, from the moment it is handed over: its time runs also while there is no connection yet.</summary>
internal sealed class PendingRequest<TRequest, TResponse>(RequestId requestId, TRequest request, TimeSpan timeout, TimeProvider clock)
{
    private readonly long _since = clock.GetTimestamp();

    public RequestId RequestId { get; } = requestId;

    public TRequest Request { get; } = request;

    public Promise<TResponse> Completion { get; } = new();

    public bool IsSentToServer { get; private set; }

    public TimeSpan WaitingTime => clock.GetElapsedTime(_since);

    public bool IsOutdated => WaitingTime >= timeout;

    public void MarkAsSentToServer() => IsSentToServer = true;
}

/// <summary>
/// The unanswered requests of one connection, oldest first. Each leaves exactly once, and before its promise is completed: the
/// requester may at once hand over another.
/// </summary>
internal sealed class PendingRequestRegistry<TRequest, TResponse>(ILog log, TimeProvider clock)
{
    private readonly OrderedDictionary<RequestId, PendingRequest<TRequest, TResponse>> _requests = [];

    public PendingRequest<TRequest, TResponse> Add(RequestId requestId, TRequest request, TimeSpan timeout)
    {
        var pending = new PendingRequest<TRequest, TResponse>(requestId, request, timeout, clock);
        _requests.Add(requestId, pending);
        return pending;
    }

    public IReadOnlyList<PendingRequest<TRequest, TResponse>> GetNotSentRequests() => Select(request => !request.IsSentToServer);

    /// <summary>None when nobody waits for the answer, or no longer.</summary>
    public Option<PendingRequest<TRequest, TResponse>> CompleteRequest(RequestId requestId, TResponse response)
    {
        if (!_requests.Remove(requestId, out var request)) return default;

        if (log.IsDebugEnabled) log.Debug($"Complete request (request_id={requestId})");

        request.Completion.Success(response);
        return Option.Some(request);
    }

    public void CancelRequest(PendingRequest<TRequest, TResponse> request, Exception error)
    {
        if (log.IsDebugEnabled) log.Debug($"Cancel request (request_id={request.RequestId})");

        _requests.Remove(request.RequestId);
        request.Completion.Fail(new NexarchException("Error on send request.", error));
    }

    /// <param name="wanted">Whoever leaves with a question open knows that nobody will answer it.</param>
    public void CancelRequests(string reason, bool wanted)
    {
        var canceled = Select(_ => true);
        _requests.Clear();
        foreach (var request in canceled)
        {
            LogCompanion.Message(
                log,
                wanted ? LogLevel.Debug : LogLevel.Error,
                $"Request was canceled ({LogEntry.With(request.RequestId)},reason={reason})");
            request.Completion.Fail(new NexarchException(reason));
        }
    }

    public void CancelOutdatedRequests()
    {
        foreach (var request in Select(request => request.IsOutdated))
        {
            // The requester of an earlier one may have closed the client meanwhile, which cancels all.
            if (_requests.Remove(request.RequestId))
            {
                var message = $"Request timeout ({LogEntry.With(request.RequestId)})";
                log.Error(message);
                request.Completion.Fail(new TimeoutException(message));
            }
        }
    }

    /// <summary>A copy, since what is done with the requests changes the registry. Most steps find none.</summary>
    private IReadOnlyList<PendingRequest<TRequest, TResponse>> Select(Func<PendingRequest<TRequest, TResponse>, bool> predicate) =>
        _requests.Count == 0 ? [] : [.. _requests.Values.Where(predicate)];
}
