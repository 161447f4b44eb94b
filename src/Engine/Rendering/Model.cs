using System.Numerics;

namespace Engine;

/// <summary>
/// What a generator makes of one description: meshes and textures by name, a skeleton, and numbers that materials want to know.
/// <see cref="ModelFile"/> stores it, so that nothing grows twice.
/// </summary>
public sealed class Model : Asset
{
    public Dictionary<string, Mesh> Meshes { get; } = [];

    public Dictionary<string, Texture> Textures { get; } = [];

    public Dictionary<string, Vector4> Numbers { get; } = [];

    /// <summary>Copies of a mesh that stand around in a scene, by the mesh's name.</summary>
    public Dictionary<string, MeshCopy[]> Copies { get; } = [];

    public Rig? Rig { get; set; }

    /// <summary>Shared by all instances, by shader.</summary>
    internal Dictionary<string, Material> Materials { get; } = [];
}

/// <summary>A copy of a mesh: place, size, turn around the vertical axis, brightness, and a number that tells copies apart.</summary>
public readonly record struct MeshCopy(Vector3 At, float Size, float Sine, float Cosine, float Shade, float Phase);
