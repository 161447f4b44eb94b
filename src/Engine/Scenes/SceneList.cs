namespace Engine;

public enum SceneLoadMode
{
    /// <summary>The new scene replaces all others.</summary>
    Single,

    /// <summary>The new scene comes beside the others.</summary>
    Additive,
}

/// <summary>The scenes of one runtime: the active one, in which new objects appear, and those loaded beside it.</summary>
public sealed class SceneList
{
    private readonly List<Scene> _all = [];
    private readonly Runtime _runtime;
    private Scene? _active;

    internal SceneList(Runtime runtime)
    {
        _runtime = runtime;
        Persistent = new Scene("Persistent", runtime) { IsLoaded = true };
    }

    /// <summary>Raised after a scene's objects were created and enabled.</summary>
    public event Action<Scene, SceneLoadMode>? Loaded;

    public event Action<Scene>? Unloaded;

    /// <summary>Objects here survive every change of scenes.</summary>
    public Scene Persistent { get; }

    public IReadOnlyList<Scene> All => _all;

    public Scene Active
    {
        get => _active ??= _all.Find(scene => scene.IsLoaded) ?? Create("Main");
        set => _active = _all.Contains(value) ? value : throw new ArgumentException($"Scene \"{value.Name}\" is not loaded here.");
    }

    public Scene Create(string name)
    {
        var scene = new Scene(name, _runtime) { IsLoaded = true };
        _all.Add(scene);
        return scene;
    }

    public Scene? Find(string name) => _all.Find(scene => scene.Name == name);

    /// <summary>Reads a scene from the runtime's content and opens it at once.</summary>
    public Scene Load(string name, SceneLoadMode mode = SceneLoadMode.Single) => Open(name, Content.LoadScene(name), mode);

    /// <summary>Reads a scene now and opens it in a later frame.</summary>
    public SceneLoad LoadAsync(string name, SceneLoadMode mode = SceneLoadMode.Single)
    {
        var load = new SceneLoad(name, mode);
        _runtime.Routines.Start(Run(load));
        return load;
    }

    /// <summary>Turns root templates into a running scene.</summary>
    public Scene Open(string name, IReadOnlyList<SceneObject> rootTemplates, SceneLoadMode mode)
    {
        var scene = new Scene(name, _runtime);
        Scene[] replaced = mode == SceneLoadMode.Single ? [.. _all] : [];
        _all.Add(scene);
        foreach (var old in replaced) Unload(old);
        if (mode == SceneLoadMode.Single || _active is null) _active = scene;
        foreach (var template in rootTemplates) template.Instantiate(scene);
        scene.IsLoaded = true;
        if (mode == SceneLoadMode.Single) _runtime.Clock.SceneLoaded();
        Loaded?.Invoke(scene, mode);
        return scene;
    }

    public void Unload(Scene scene)
    {
        if (!_all.Remove(scene)) return;
        if (_active == scene) _active = null;
        scene.End();
        Unloaded?.Invoke(scene);
    }

    /// <summary>The first component of a class or interface in any scene.</summary>
    public T? FindComponent<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in _all)
        {
            if (scene.FindComponent<T>(includeInactive) is { } found) return found;
        }

        return Persistent.FindComponent<T>(includeInactive);
    }

    private ContentLibrary Content =>
        _runtime.Content ?? throw new InvalidOperationException("The runtime has no content to load scenes from.");

    private IEnumerator<object?> Run(SceneLoad load)
    {
        yield return null;
        IReadOnlyList<SceneObject>? roots = null;
        Exception? failure = null;
        try
        {
            roots = Content.LoadScene(load.Name);
        }
        catch (Exception exception)
        {
            failure = exception;
        }

        load.Progress = 0.9f;
        while (failure is null && !load.AllowsActivation && !load.IsCanceled) yield return null;
        if (load.IsCanceled) failure = new OperationCanceledException($"Loading \"{load.Name}\" was given up.");
        load.Finish(failure is null ? Open(load.Name, roots!, load.Mode) : null, failure);
    }

    internal void End()
    {
        for (var index = _all.Count - 1; index >= 0; index--) _all[index].End();
        _all.Clear();
        Persistent.End();
    }
}
