namespace VX.ResourceSystem;

/// <summary>There is no room for a download.</summary>
/// <param name="lacking">So many bytes have to be set free for it.</param>
public sealed class DiskFullException(long lacking) : IOException($"The disk lacks {Math.Max(1, lacking >> 20)} MB")
{
    public long Megabytes => Math.Max(1, lacking >> 20);
}
