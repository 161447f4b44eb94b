using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>One part of a mesh with one material, at one place, along a skeleton, or as many copies.</summary>
public ref struct DrawCall
{
    public required Mesh Mesh;
    public required MeshPart Part;
    public required Material Material;
    public required ShaderPass Pass;

    /// <summary>Values of this object alone.</summary>
    public PropertySet? Block;

    public Matrix4x4 World;

    /// <summary>Three rows for each bone; empty for stiff meshes.</summary>
    public ReadOnlySpan<Vector4> Pose;

    /// <summary>Of the triangles to draw in place of the part; empty for all of that.</summary>
    public ReadOnlySpan<int> Corners;

    /// <summary>Empty for a single object.</summary>
    public ReadOnlySpan<MeshCopy> Copies;

    /// <summary>A moving thing's shadow may fall onto it.</summary>
    public bool ReceivesShadows;

    /// <summary>A lamp's light may fall onto it.</summary>
    public bool ReceivesLamps;

    /// <summary>It dissolves near the camera.</summary>
    public bool GivesWay;

    /// <summary>Its inner side is drawn too.</summary>
    public bool HasInside;
}

/// <summary>A corner of triangles that are made anew each frame.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct StreamVertex(Vector3 Position, Vector4 Coordinates, uint Color, Vector4 Extra);
