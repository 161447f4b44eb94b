namespace VX.NativeServices;

/// <summary>
/// Calls the device for the game's services: at once, from a worker, from the device's interface thread, or back on the game's own. One for
/// each client; servers and bots have none.
/// </summary>
public sealed class JniDispatcher : IDisposable
{
    private const string CoreUtils = "com.velmora.nativeservices.core.CoreUtils";
    private const string PlayerClass = "com.velmora.engine.EnginePlayer";

    private readonly IJavaObject _coreUtils;
    private readonly ActionWorker _worker;

    public JniDispatcher(IJavaBridge bridge)
    {
        Bridge = bridge;
        _coreUtils = bridge.FindClass(CoreUtils) ?? throw new InvalidOperationException($"The device has no {CoreUtils}.");
        _worker = new ActionWorker("Native Services JNI", bridge.AttachThread, bridge.DetachThread);
        _coreUtils.Call("registerEngineMessageListener", (Action<string, string>)Messages.RouteMessage);
    }

    public IJavaBridge Bridge { get; }

    public MessageRouter Messages { get; } = new();

    /// <summary>Null where the device has no such class.</summary>
    public IJavaObject? LoadJavaClass(string className) => (IJavaObject?)_coreUtils.Call("getJavaClass", className);

    /// <summary>What many of the device's services want to be called with.</summary>
    public IJavaObject? GetAndroidContext()
    {
        using var player = LoadJavaClass(PlayerClass);
        return (IJavaObject?)player?.Get("currentActivity");
    }

    /// <summary>For calls that may take long: in their order, on the worker.</summary>
    public void Dispatch(Action? action) => _worker.Dispatch(action);

    public void DispatchOnUi(Action? action)
    {
        if (action is null) return;
        Dispatch(() =>
        {
            using var activity = GetAndroidContext();
            activity?.Call("runOnUiThread", action);
        });
    }

    public void DispatchOnEngine(Action? action)
    {
        if (action is not null) Dispatch(() => _coreUtils.Call("runOnEngineThread", action));
    }

    /// <summary>A static call on the worker, without an answer. A class that is missing leaves it out.</summary>
    public void Post(string className, string method, params object?[] arguments) => Dispatch(() =>
    {
        using var javaClass = LoadJavaClass(className);
        javaClass?.Call(method, arguments);
    });

    /// <summary>A static call at once. Without the class the answer is the default one.</summary>
    public T? Call<T>(string className, string method, params object?[] arguments)
    {
        using var javaClass = LoadJavaClass(className);
        return javaClass?.Call(method, arguments) is T answer ? answer : default;
    }

    /// <summary>Once all is done that was dispatched before.</summary>
    public void Dispose()
    {
        _worker.Dispose();
        _coreUtils.Dispose();
    }
}
