using System.Collections.Concurrent;

namespace VX.NativeServices;

/// <summary>
/// Brings the messages that the device sends by itself to whoever has registered for them, on the thread that they come on.
/// </summary>
public sealed class MessageRouter
{
    private readonly ConcurrentDictionary<string, Action<string>> _route = new(StringComparer.Ordinal);

    /// <summary>A name has one handler, until that one is disposed of.</summary>
    public IDisposable Register(string message, Action<string> handler) => _route.TryAdd(message, handler)
        ? new Registration(this, message)
        : throw new InvalidOperationException($"Message delegate for {message} already registered");

    /// <summary>Messages that nobody waits for are dropped.</summary>
    public void RouteMessage(string? message, string data)
    {
        if (!string.IsNullOrEmpty(message) && _route.TryGetValue(message, out var handler)) handler(data);
    }

    private sealed class Registration(MessageRouter router, string message) : IDisposable
    {
        private int _isDisposed;

        public void Dispose()
        {
            if (Interlocked.Exchange(ref _isDisposed, 1) == 0) router._route.TryRemove(message, out _);
        }
    }
}
