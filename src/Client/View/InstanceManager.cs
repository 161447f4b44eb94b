using Engine;

namespace Client.View;

/// <summary>Makes a new copy each time and ends what comes back, for tools that want no pools.</summary>
public sealed class InstanceManager : IPoolManager, IDisposable
{
    public void CreatePool(SceneObject template, int preloadCount)
    {
    }

    public T? GetFromPool<T>(SceneObject template, bool active) where T : class => GetFromPool<T>(template, null, active);

    public T? GetFromPool<T>(SceneObject template, Transform? parent, bool active) where T : class =>
        template.Instantiate(parent).GetComponent<PoolObject>() as T;

    public void ReturnToPool(PoolObject? poolObject)
    {
        if (poolObject.IsAlive()) poolObject.SceneObject.Destroy();
    }

    public void Clear()
    {
    }

    public void Dispose()
    {
    }
}
