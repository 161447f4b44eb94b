namespace VX.Video;

/// <summary>Requests to a player that wait for the state which fulfils them. From any thread.</summary>
internal sealed class PendingRequests
{
    private readonly Dictionary<string, (Action? OnSuccess, Action<Exception>? OnFailed)> _requests = [];

    public void Add(string state, Action? onSuccess, Action<Exception>? onFailed)
    {
        var older = Take(state);
        lock (_requests) _requests[state] = (onSuccess, onFailed);
        older?.OnFailed?.Invoke(new InvalidOperationException("Interrupted by another call"));
    }

    public void Fulfil(string state) => Take(state)?.OnSuccess?.Invoke();

    public void FailAll(string message)
    {
        (Action? OnSuccess, Action<Exception>? OnFailed)[] all;
        lock (_requests)
        {
            all = [.. _requests.Values];
            _requests.Clear();
        }

        foreach (var request in all) request.OnFailed?.Invoke(new InvalidOperationException(message));
    }

    private (Action? OnSuccess, Action<Exception>? OnFailed)? Take(string state)
    {
        lock (_requests) return _requests.Remove(state, out var request) ? request : null;
    }
}
