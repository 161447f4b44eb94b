namespace VX.ResourceSystem;

/// <summary>A request that answers with what it loaded.</summary>
public class ResourceRequest<T>(OnResponse<T> onResponse, OnProgress? onProgress, RequestPriority priority)
    : ResourceRequest(onProgress, priority)
{
    private T? _resource;

    public OnResponse<T> Response { get; set; } = onResponse;

    /// <summary>Empty until the request went well.</summary>
    public T? Resource => Target == this ? _resource : ((ResourceRequest<T>)Target).Resource;

    public Type ResourceType { get; } = typeof(T);

    public override void Complete(Exception? error)
    {
        base.Complete(error);
        Response.Call(error);
    }

    public virtual void Complete(T resource)
    {
        _resource = resource;
        base.Complete();
        Response.Call(resource);
    }
}

/// <summary>A request whose content may come from the network, if the mode allows it.</summary>
public class NetResourceRequest<T>(LoadMode loadMode, OnResponse<T> onResponse, OnProgress? onProgress, RequestPriority priority)
    : ResourceRequest<T>(onResponse, onProgress, priority)
{
    public LoadMode LoadMode { get; } = loadMode;
}
