namespace VX.ResourceSystem;

/// <summary>The higher one is served first.</summary>
public enum RequestPriority
{
    Low,
    Medium,
    High,
    Critical,
}
