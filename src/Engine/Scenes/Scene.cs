namespace Engine;

/// <summary>A set of root objects that load and go together, such as a map or the lobby.</summary>
public sealed class Scene : EngineObject
{
    private readonly List<SceneObject> _roots = [];

    internal Scene(string name, Runtime runtime)
    {
        Name = name;
        Runtime = runtime;
    }

    public Runtime Runtime { get; }

    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<SceneObject> Roots => _roots;

    /// <summary>The first component of a class or interface anywhere in the scene.</summary>
    public T? FindComponent<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in _roots)
        {
            if (root.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        }

        return null;
    }

    /// <summary>The first active object of that name, depth first.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var root in _roots)
        {
            if (Find(root, name) is { } found) return found;
        }

        return null;
    }

    internal void AddRoot(SceneObject root) => _roots.Add(root);

    internal void RemoveRoot(SceneObject root) => _roots.Remove(root);

    internal int IndexOfRoot(SceneObject root) => _roots.IndexOf(root);

    internal void MoveRoot(SceneObject root, int index)
    {
        _roots.Remove(root);
        _roots.Insert(Math.Clamp(index, 0, _roots.Count), root);
    }

    internal void End()
    {
        for (var index = _roots.Count - 1; index >= 0; index--)
        {
            if (index < _roots.Count) _roots[index].DestroyNow();
        }

        IsLoaded = false;
        IsDestroyed = true;
    }

    private static SceneObject? Find(SceneObject from, string name)
    {
        if (!from.ActiveInHierarchy) return null;
        if (from.Name == name) return from;
        foreach (var child in from.Transform.Children)
        {
            if (Find(child.SceneObject, name) is { } found) return found;
        }

        return null;
    }
}
