namespace VX.NativeServices;

/// <summary>
/// The one road to the services of the device. A phone has its Java classes behind it; a desktop has <see cref="LocalBridge"/>, whose
/// classes bear the same names.
/// </summary>
public interface IJavaBridge
{
    /// <summary>For static calls; null where the device has no such class.</summary>
    IJavaObject? FindClass(string name);

    IJavaObject Create(string className, params object?[] arguments);

    /// <summary>Before a thread of the game's own calls anything.</summary>
    void AttachThread();

    void DetachThread();
}

/// <summary>A class or an object of the device.</summary>
public interface IJavaObject : IDisposable
{
    object? Call(string method, params object?[] arguments);

    /// <summary>A field: a class's own, or an object's.</summary>
    object? Get(string field);

    void Set(string field, object? value);
}

/// <summary>An object of the game's whose methods the device calls, on a thread of its own choice.</summary>
public interface IJavaListener
{
    void Call(string method, params object?[] arguments);
}
