namespace Workshop;

/// <summary>The layers on which the templates' colliders lie, as the rules of the match want them.</summary>
internal static class PhysicsLayers
{
    /// <summary>Parts of bodies.</summary>
    public const int Default = 0;

    /// <summary>Ground and whatever stands in the way of walkers, shots and views.</summary>
    public const int Geometry = 8;

    /// <summary>Points to aim at.</summary>
    public const int Targets = 9;

    /// <summary>Stops shots and views, but nobody who walks.</summary>
    public const int Sight = 10;

    public const int Walkers = 11;

    /// <summary>Where the view from above may look. Nothing else meets it.</summary>
    public const int ArtilleryAim = 13;

    /// <summary>Stops the camera that follows a creature.</summary>
    public const int CameraBlock = 14;

    /// <summary>Stops whoever walks, but neither shots nor views.</summary>
    public const int Gap = 15;

    public const int WalkMask = (1 << Geometry) | (1 << Gap);

    public const int Creatures = 16;
}
