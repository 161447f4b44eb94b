namespace Workshop;

/// <summary>What of the built content a process needs. A headless server leaves the look out.</summary>
[Flags]
public enum ContentHalf
{
    /// <summary>Bodies, colliders, places and ways: what the simulation knows.</summary>
    Physics = 1,

    /// <summary>Meshes, textures and pictures: what is drawn.</summary>
    Look = 2,

    Both = Physics | Look,
}
