namespace VX.NativeServices;

/// <summary>What the device calls when it has an answer, on a thread of its own choice.</summary>
public interface IJavaCallback
{
    /// <param name="data">Its text form is the answer as JSON.</param>
    void Invoke(object? data = null);
}

/// <summary>For answers that say nothing.</summary>
public sealed class JavaCallback(Action? callback) : IJavaCallback
{
    public static JavaCallback<T> FromAction<T>(Action<T?>? action) => new(action);

    public void Invoke(object? data = null) => callback?.Invoke();
}

/// <summary>For answers that hold something.</summary>
public sealed class JavaCallback<T>(Action<T?>? callback) : IJavaCallback
{
    public void Invoke(object? data = null) => callback?.Invoke(JavaJson.Read<T>(data?.ToString()));
}
