namespace VX.ResourceSystem;

/// <summary>Where content may come from.</summary>
public enum LoadMode
{
    /// <summary>As the provider is set up; for a loader the same as <see cref="Online"/>.</summary>
    Default,

    /// <summary>From the cache, and from the network what is missing there.</summary>
    Online,

    /// <summary>From the cache alone.</summary>
    Offline,
}
