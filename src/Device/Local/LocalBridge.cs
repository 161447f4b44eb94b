using Engine;

namespace VX.NativeServices;

/// <summary>
/// Stands where a phone has its Java side: local classes under the same names. They never answer inside the call, but on the main thread in
/// the next frame.
/// </summary>
public sealed class LocalBridge : IJavaBridge, IDisposable
{
    private readonly MainThread _mainThread;
    private readonly Dictionary<string, JavaClass> _classes;
    private readonly Dictionary<string, Func<object?[], IJavaObject>> _constructors = [];
    private readonly ActionWorker _interface = new("Device interface");
    private Action<string, string>? _listener;

    /// <param name="mainThread">Where the answers arrive.</param>
    public LocalBridge(MainThread mainThread)
    {
        _mainThread = mainThread;
        var activity = new JavaClass { { "runOnUiThread", arguments => _interface.Dispatch((Action)arguments[0]!) } };
        _classes = new()
        {
            ["com.velmora.nativeservices.core.CoreUtils"] = new()
            {
                { "registerEngineMessageListener", arguments => _listener = (Action<string, string>)arguments[0]! },
                { "getJavaClass", arguments => FindClass((string)arguments[0]!) },
                { "runOnEngineThread", arguments => mainThread.Post((Action)arguments[0]!) },
            },
            ["com.velmora.engine.EnginePlayer"] = new() { Fields = new Dictionary<string, object?> { ["currentActivity"] = activity } },
        };
    }

    public void Add(string className, JavaClass javaClass) => _classes.Add(className, javaClass);

    /// <summary>For a class of which there are objects.</summary>
    public void Add(string className, Func<object?[], IJavaObject> create) => _constructors.Add(className, create);

    public IJavaObject? FindClass(string name) => _classes.GetValueOrDefault(name);

    public IJavaObject Create(string className, params object?[] arguments) => _constructors.TryGetValue(className, out var create)
        ? create(arguments)
        : throw new TypeLoadException($"The device has no class \"{className}\".");

    /// <summary>Sends a message of the device's own accord.</summary>
    public void Send<T>(string message, T data) => _mainThread.Post(() => _listener?.Invoke(message, JavaJson.Write(data)));

    public void Answer<T>(object? callback, T data) => _mainThread.Post(() => (callback as IJavaCallback)?.Invoke(JavaJson.Write(data)));

    void IJavaBridge.AttachThread()
    {
    }

    void IJavaBridge.DetachThread()
    {
    }

    public void Dispose() => _interface.Dispose();
}
