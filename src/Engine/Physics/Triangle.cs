using System.Numerics;

namespace Engine.Physics;

/// <summary>One face of a mesh, solid from both sides.</summary>
public readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C)
{
    public Bounds Bounds => new(Vector3.Min(A, Vector3.Min(B, C)), Vector3.Max(A, Vector3.Max(B, C)));

    /// <summary>Kept, because every walk and ray asks for it.</summary>
    public Vector3 Normal { get; } = Vectors.Normalize(Vector3.Cross(B - A, C - A));

    /// <summary>The normal is the one that faces the origin of the ray.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var ab = B - A;
        var ac = C - A;
        var p = Vector3.Cross(direction, ac);
        var determinant = Vector3.Dot(ab, p);
        if (MathF.Abs(determinant) < 1e-12f) return false;

        var inverse = 1f / determinant;
        var from = origin - A;
        var u = Vector3.Dot(from, p) * inverse;
        // A little wider than the face, so that no ray slips through between two neighbours.
        if (u is < -1e-5f or > 1.00001f) return false;

        var q = Vector3.Cross(from, ab);
        var v = Vector3.Dot(direction, q) * inverse;
        if (v < -1e-5f || u + v > 1.00001f) return false;

        distance = Vector3.Dot(ac, q) * inverse;
        if (distance < 0f || distance > maxDistance) return false;

        normal = Normal;
        if (Vector3.Dot(normal, direction) > 0f) normal = -normal;

        return true;
    }
}
