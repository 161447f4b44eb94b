using Engine;

namespace VX.Common.Engine;

/// <summary>
/// Base of components that exist once in the process: <see cref="Instance"/> finds or makes it. The first call must come from the
/// main thread.
/// </summary>
public abstract class SingletonBehavior<T> : Component where T : SingletonBehavior<T>
{
    private static T? _instance;
    private static Type? _type;

    public static T Instance
    {
        get
        {
            if (_instance.IsAlive()) return _instance;
            _instance = null;
            var found = Runtime.Current.Scenes.FindComponent<T>(true);
            // Its creation step registers the new one.
            found ??= new SceneObject("_Persistent." + typeof(T).Name).AddComponent<T>();
            _instance = found;
            _type = found.GetType();
            return found;
        }
    }

    public static void Initialize() => _ = Instance;

    /// <summary>Called on a second component of the class; the base removes it.</summary>
    protected virtual void NotifyInstanceRepeated()
    {
        Destroy();
        EngineLog.Info($"The duplicate of {_type?.FullName} was removed from '{Name}'.");
    }

    protected override void OnCreated()
    {
        if (_instance.IsGone())
        {
            _instance = (T)this;
            _type = GetType();
            SceneObject.KeepAcrossScenes();
        }

        if (_instance == this)
        {
            EngineLog.Info($"{_type?.FullName} was created on '{Name}'.");
            return;
        }

        EngineLog.Info($"A duplicate of {_type?.FullName} was found on '{Name}'.");
        NotifyInstanceRepeated();
    }

    protected override void OnDestroyed()
    {
        if (_instance != this) return;
        _instance = null;
        EngineLog.Info($"{_type?.FullName} was destroyed on '{Name}'.");
    }
}
