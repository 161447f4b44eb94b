namespace Engine;

/// <summary>A scene on its way. It opens in a later frame, once it is read and activation is allowed.</summary>
public sealed class SceneLoad(string name, SceneLoadMode mode)
{
    /// <summary>Raised on the main thread, with the scene or the exception set.</summary>
    public event Action<SceneLoad>? Completed;

    public string Name => name;

    public SceneLoadMode Mode => mode;

    /// <summary>While off, everything is read but nothing appears.</summary>
    public bool AllowsActivation { get; set; } = true;

    /// <summary>From 0 to 1; a load that waits for its activation stands at 0.9.</summary>
    public float Progress { get; internal set; }

    public bool IsDone { get; private set; }

    public Scene? Scene { get; private set; }

    public Exception? Exception { get; private set; }

    /// <summary>Drops the load unless the scene is open already.</summary>
    public void Cancel() => IsCanceled = true;

    internal bool IsCanceled { get; private set; }

    internal void Finish(Scene? scene, Exception? exception)
    {
        (Scene, Exception, IsDone, Progress) = (scene, exception, true, 1);
        Completed?.Invoke(this);
    }
}
