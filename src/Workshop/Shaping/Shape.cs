namespace Workshop;

/// <summary>Bare triangles: what the steps of sculpting hand to each other before anything is painted.</summary>
public sealed class Shape
{
    public List<Vector3> Points { get; } = [];

    public List<int> Triangles { get; } = [];
}
