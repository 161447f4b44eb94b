namespace Tharn.Server;

/// <summary>
/// Keeps the pauses of a server short while players pour in. Each new match allocates memory that stays, and left alone the runtime waits
/// until it has gigabytes to look through at once, which stops all matches for a second.
/// </summary>
public sealed class ShortCollections : GameManagement.IService
{
    /// <summary>For each core, which all help: some 50 ms of work at most, if all of it stays.</summary>
    private const long BytesPerCollection = 32 << 20;
    private const int Young = 1;

    private long _next;

    public void Start() => _next = GC.GetTotalAllocatedBytes() + (BytesPerCollection * Environment.ProcessorCount);

    public void Update()
    {
        if (GC.GetTotalAllocatedBytes() < _next) return;
        GC.Collect(Young, GCCollectionMode.Forced, blocking: true, compacting: false);
        Start();
    }

    public void Stop()
    {
    }
}
