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
    private readonly Dictionary<string, Func<object?[], IJavaObject>> _constructors = new()
    {
        // Its fields are its elements.
        [JavaList.ClassName] = _ => new JavaClass { { "add", (self, arguments) => self.Set($"{self.Fields.Count}", arguments[0]) } },
    };
    private readonly ActionWorker _interface = new("Device interface");
    private Action<string, string>? _listener;

    /// <param name="mainThread">Where the answers arrive.</param>
    public LocalBridge(MainThread mainThread)
    {
        _mainThread = mainThread;
        Activity = new JavaClass
        {
            { "runOnUiThread", arguments => _interface.Dispatch((Action)arguments[0]!) },
            // A phone has an intent behind each start, and a configuration. This machine has neither.
            { "getIntent", _ => null },
            { "getResources", _ => null },
        };
        _classes = new()
        {
            ["com.velmora.nativeservices.core.CoreUtils"] = new()
            {
                { "registerEngineMessageListener", arguments => _listener = (Action<string, string>)arguments[0]! },
                { "getJavaClass", arguments => FindClass((string)arguments[0]!) },
                { "runOnEngineThread", arguments => mainThread.Post((Action)arguments[0]!) },
            },
            ["com.velmora.engine.EnginePlayer"] = new() { Fields = new Dictionary<string, object?> { ["currentActivity"] = Activity } },
        };
    }

    /// <summary>The program as the device's services see it.</summary>
    public JavaClass Activity { get; }

    public void Add(string className, JavaClass javaClass) => _classes.Add(className, javaClass);

    /// <summary>For a class of which there is one object, which it gives out itself.</summary>
    public void AddInstance(string className, JavaClass instance) => Add(className, new JavaClass { { "getInstance", _ => instance } });

    /// <summary>For a class of which there are objects.</summary>
    public void Add(string className, Func<object?[], IJavaObject> create) => _constructors.Add(className, create);

    public IJavaObject? FindClass(string name) => _classes.GetValueOrDefault(name);

    public IJavaObject Create(string className, params object?[] arguments) => _constructors.TryGetValue(className, out var create)
        ? create(arguments)
        : throw new TypeLoadException($"The device has no class \"{className}\".");

    /// <summary>Sends a message of the device's own accord.</summary>
    public void Send<T>(string message, T data) => SendText(message, JavaJson.Write(data));

    public void Answer<T>(object? callback, T data) => _mainThread.Post(() => (callback as IJavaCallback)?.Invoke(JavaJson.Write(data)));

    public void SendText(string message, string text) => _mainThread.Post(() => _listener?.Invoke(message, text));

    /// <summary>For what must not happen inside a call.</summary>
    public void Post(Action action) => _mainThread.Post(action);

    /// <summary>Calls a method of the game's.</summary>
    public void Tell(object? listener, string method, params object?[] arguments) =>
        _mainThread.Post(() => (listener as IJavaListener)?.Call(method, arguments));

    void IJavaBridge.AttachThread()
    {
    }

    void IJavaBridge.DetachThread()
    {
    }

    public void Dispose() => _interface.Dispose();
}
