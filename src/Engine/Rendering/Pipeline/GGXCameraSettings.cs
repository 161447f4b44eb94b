namespace Engine;

/// <summary>Put it on a camera to give its picture reflections of its own.</summary>
public sealed class GGXCameraSettings : Component
{
    /// <summary>Travels with the content; nothing reads it.</summary>
    public bool AllowResolutionScale;

    /// <summary>A picture of the surroundings. While it is set, materials are lit as in a room.</summary>
    public Texture? HackOverrideReflections;

    public float HackReflectionIntensity = 1;
}
