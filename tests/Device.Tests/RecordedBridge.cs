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

    private static string Write(object? value) => value switch
    {
        null => "null",
        string text => text,
        IJavaCallback or Delegate => "callback",
        IEnumerable many => $"[{string.Join(", ", many.Cast<object?>().Select(Write))}]",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    private void Note(string call)
    {
        lock (_calls) _calls.Add(call);
    }

    private sealed class Recorded(RecordedBridge bridge, string name, IJavaObject inner) : IJavaObject
    {
        public object? Call(string method, params object?[] arguments)
        {
            if (method == "getJavaClass") return bridge.FindClass((string)arguments[0]!);
            if (Shorten(name) != "CoreUtils") bridge.Note($"{Shorten(name)}.{method}({string.Join(", ", arguments.Select(Write))})");
            return inner.Call(method, arguments);
        }

        public object? Get(string field) => inner.Get(field);

        public void Set(string field, object? value) => inner.Set(field, value);

        public void Dispose() => inner.Dispose();
    }
}
