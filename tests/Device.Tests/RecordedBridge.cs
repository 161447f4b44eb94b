/*
 * Wraps another Java bridge and writes down, as short readable text, the calls made through the
 * objects it hands out, while the inner bridge still does the work. FindClass and Create return a
 * Recorded around the inner object; its Call notes the call, takes the wrappers off the arguments,
 * forwards them and wraps an object that comes back. Listeners are wrapped as well, so that calls
 * on objects given to them land in the same list.
 */
using System.Collections;
using System.Globalization;
using VX.NativeServices;

namespace Device.Tests;

/// <summary>Writes down what the game calls, and lets the local classes answer.</summary>
internal sealed class RecordedBridge(IJavaBridge inner) : IJavaBridge
{
    private readonly List<string> _calls = [];

    /// <summary>Such as <c>BillingManager.consumeAsync(token, callback)</c>.</summary>
    public IReadOnlyList<string> Calls
    {
        get
        {
            // A copy taken under the lock can be enumerated while another thread goes on noting
            // calls.
            lock (_calls) return [.. _calls];
        }
    }

    public IJavaObject? FindClass(string name) => inner.FindClass(name) is { } found ? new Recorded(this, name, found) : null;

    public IJavaObject Create(string className, params object?[] arguments)
    {
        Note($"new {Shorten(className)}");
        return new Recorded(this, className, inner.Create(className, arguments));
    }

    public void AttachThread()
    {
    }

    public void DetachThread()
    {
    }

    private static string Shorten(string name) => name[(name.LastIndexOf('.') + 1)..];

    /// <summary>
    /// The order of the cases matters: a string is also an IEnumerable, so placed after that case
    /// "ab" would come out as [a, b].
    /// </summary>
    private static string Write(object? value) => value switch
    {
        null => "null",
        string text => text,
        IJavaCallback or IJavaListener or Delegate => "callback",
        Recorded recorded => recorded.Name,
        IEnumerable many => $"[{string.Join(", ", many.Cast<object?>().Select(Write))}]",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    private void Note(string call)
    {
        lock (_calls) _calls.Add(call);
    }

    private sealed class Recorded(RecordedBridge bridge, string name, IJavaObject inner) : IJavaObject
    {
        private readonly IJavaObject _inner = inner;

        public string Name => Shorten(name);

        public object? Call(string method, params object?[] arguments)
        {
            // The class is looked up through the bridge, so it is recorded under its own name and
            // the lookup itself is not noted.
            if (method == "getJavaClass") return bridge.FindClass((string)arguments[0]!);
            if (Shorten(name) != "CoreUtils") bridge.Note($"{Shorten(name)}.{method}({string.Join(", ", arguments.Select(Write))})");
            // The inner object must receive inner objects, not wrappers. A listener gets a new
            // wrapper with each call, but record equality makes it equal to an earlier one for the
            // same listener.
            var answer = _inner.Call(method, [.. arguments.Select(argument => argument switch
            {
                Recorded recorded => recorded._inner,
                IJavaListener listener => new RecordedListener(bridge, name, listener),
                _ => argument,
            })]);
            return answer is IJavaObject found ? new Recorded(bridge, name, found) : answer;
        }

        public object? Get(string field) =>
            _inner.Get(field) is { } value ? value is IJavaObject found ? new Recorded(bridge, name, found) : value : null;

        public void Set(string field, object? value) => _inner.Set(field, value);

        public void Dispose() => _inner.Dispose();
    }

    /// <summary>
    /// What the device hands over to it is written down as well, under the name of whoever did so. It is the same one each time.
    /// </summary>
    private sealed record RecordedListener(RecordedBridge Bridge, string Name, IJavaListener Inner) : IJavaListener
    {
        public void Call(string method, params object?[] arguments) =>
            Inner.Call(method,
                [.. arguments.Select(argument => argument is IJavaObject given ? new Recorded(Bridge, Name, given) : argument)]);
    }
}
