using Engine;

namespace Client.Battle;

/// <summary>A place that somebody else owns and ends.</summary>
public sealed class ProxyTransform : Component, IDisposable
{
    public void Dispose()
    {
        if (!IsDestroyed) SceneObject.Destroy();
    }
}
