using System.Numerics;

namespace Engine;

/// <summary>Draws one mesh many times, such as rocks, trees and grass. Copies stand still in the world.</summary>
public sealed class ScatterRenderer : Renderer
{
    public Mesh? Mesh;

    [NotAuthored]
    public MeshCopy[] Copies = [];

    /// <summary>How far away copies still show.</summary>
    public float Range = 200;

    /// <summary>Copies thin out with distance instead of ending at a line.</summary>
    public bool ThinsOut;

    public override (Vector3 Min, Vector3 Max) LocalBounds => Mesh is null ? default : (Mesh.Min, Mesh.Max);
}
