using Engine;

namespace Client.View;

/// <summary>Something that a pool can reset when it comes back.</summary>
public interface IPoolObject
{
    void Init();

    void Clear();
}

/// <summary>Hands out copies of templates and takes them back, so that long lists cost nothing the second time.</summary>
public interface IPoolManager
{
    void CreatePool(SceneObject template, int preloadCount);

    T? GetFromPool<T>(SceneObject template, bool active) where T : class;

    T? GetFromPool<T>(SceneObject template, Transform? parent, bool active) where T : class;

    void ReturnToPool(PoolObject? poolObject);

    void Clear();
}

/// <summary>The pools of the small things that many screens show: rewards, creature slots, items.</summary>
public interface IUiPoolManager : IPoolManager
{
    /// <summary>All pooled templates have loaded.</summary>
    bool IsReady { get; }

    /// <summary>A copy of one of the pooled templates, by its file name.</summary>
    T Get<T>(string templateName, Transform? parent, bool active) where T : PoolObject;
}
