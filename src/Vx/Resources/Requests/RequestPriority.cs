namespace VX.ResourceSystem;

/// <summary>The higher one is served first by downloads, the lower one by <see cref="AssetMemoryCache{T}"/>.</summary>
public enum RequestPriority
{
    Low,
    Medium,
    High,
    Critical,
}
