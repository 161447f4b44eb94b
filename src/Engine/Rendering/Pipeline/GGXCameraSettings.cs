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

/// <summary>Marks an occluder: its simple mesh is drawn into the depth buffer before everything else, if the pre-pass is on.</summary>
public sealed class GGXDepthPrePass : Component
{
    private static readonly int PassId = NameId.Of(GGXCustomRenderPass.DepthPrePass);

    public float AreaWeight = 1;

    public float DistanceWeight = 1;

    public int MaxCount = 10000;

    [Authored]
    private Mesh? _mesh = null;

    protected override void OnCreated()
    {
        if (GetComponent<MeshRenderer>() is not { } renderer) return;
        renderer.Mesh = _mesh;
        renderer.SharedMaterial?.SetPassEnabled(PassId, true);
    }
}
