using Engine;

namespace Client.Creatures;

/// <summary>A creature's template for those who wait for one thing: it is there only once all that dresses it is.</summary>
public sealed class TharnResourcesAsyncResult(TharnResourcesContainer container) : IAsyncResult<SceneObject>
{
    public AsyncResultType AsyncResultType => container.AsyncResultType;

    public Exception? Exception => container.Exception;

    public SceneObject? Result => container.Prefab.Result;
}
