namespace VX.ResourceSystem;

/// <summary>A request that answers only whether it went well.</summary>
public class SimpleRequest(OnResponse onResponse, OnProgress? onProgress, RequestPriority priority) : ResourceRequest(onProgress, priority)
{
    public OnResponse Response { get; set; } = onResponse;

    public override void Complete()
    {
        base.Complete();
        Response.Call();
    }

    public override void Complete(Exception? error)
    {
        base.Complete(error);
        Response.Call(error);
    }
}
