using System.Numerics;

namespace Engine.Desktop;

/// <summary>A renderer that matters for the camera being drawn: seen, or casting a shadow into its picture.</summary>
internal struct VisibleItem
{
    public Renderer Renderer;

    /// <summary>The version for this distance; null for what makes its triangles anew.</summary>
    public Mesh? Mesh;

    /// <summary>A lighter version: outlines are all that a shadow shows.</summary>
    public Mesh? ShadowMesh;

    public Matrix4x4 World;
    public Vector3 Centre;
    public float Radius;

    /// <summary>From the camera.</summary>
    public float Distance;

    /// <summary>Its bones' rows in <see cref="CullingResults.Pose"/>.</summary>
    public int FirstRow;

    public int RowCount;

    /// <summary>Its visible copies in <see cref="CullingResults.Copies"/>.</summary>
    public int FirstCopy;

    public int CopyCount;
    public bool IsSeen;
    public bool CastsShadow;

    /// <summary>It gives way and may reach into the camera's clearing.</summary>
    public bool IsInTheWay;
}
