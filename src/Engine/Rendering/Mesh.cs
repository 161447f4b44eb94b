using System.Numerics;

namespace Engine;

/// <summary>
/// Triangles as plain data, for renderers, colliders and generators. Channels are arrays as long as <see cref="Positions"/>, or
/// empty. Seen from outside, the corners of a triangle run clockwise. After a change call <see cref="Touch"/>, so that whoever
/// keeps a copy (a graphics card, a collider) takes it over.
/// </summary>
public sealed class Mesh : Asset
{
    public Vector3[] Positions { get; set; } = [];

    public Vector3[] Normals { get; set; } = [];

    public Vector4[] Tangents { get; set; } = [];

    public Vector2[] TextureCoordinates { get; set; } = [];

    /// <summary>Red, green, blue and alpha as bytes, red lowest. The lit materials read alpha as the share of team paint.</summary>
    public uint[] Colors { get; set; } = [];

    /// <summary>What the lit materials want to know of a surface, as bytes: hide, gloss, glow, openness to the sky.</summary>
    public uint[] Surfaces { get; set; } = [];

    /// <summary>Four bone numbers for each vertex, as bytes.</summary>
    public uint[] Bones { get; set; } = [];

    /// <summary>The pull of those four bones, as bytes that sum to 255.</summary>
    public uint[] Weights { get; set; } = [];

    /// <summary>Three vertex numbers for each triangle; all parts one after another.</summary>
    public int[] Triangles { get; set; } = [];

    /// <summary>Stretches of <see cref="Triangles"/> that are drawn with materials of their own. Empty: one part.</summary>
    public MeshPart[] Parts { get; set; } = [];

    /// <summary>For skinned meshes: from mesh space into the space of each bone at rest.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    public Vector3 Min { get; private set; }

    public Vector3 Max { get; private set; }

    /// <summary>Rises with every change: who keeps a copy sees by it that it is old.</summary>
    public int Version { get; private set; }

    public int TriangleCount => Triangles.Length / 3;

    /// <summary>Call after changing any channel.</summary>
    public Mesh Touch()
    {
        Version++;
        Min = Max = Positions.Length > 0 ? Positions[0] : default;
        foreach (var position in Positions)
        {
            Min = Vector3.Min(Min, position);
            Max = Vector3.Max(Max, position);
        }

        return this;
    }
}

/// <summary>A stretch of a mesh's corners: first index and number of indices.</summary>
public readonly record struct MeshPart(int First, int Count);
