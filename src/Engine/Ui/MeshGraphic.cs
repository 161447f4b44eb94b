using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A corner of an interface mesh, in the rectangle's own space.</summary>
public record struct UiVertex(Vector3 Position, Color Color, Vector4 Uv0)
{
    public Vector4 Uv1;
    public Vector4 Uv2;
    public Vector4 Uv3;
    public Vector3 Normal;
    public Vector4 Tangent;
}

/// <summary>Draws triangles that it builds itself, such as graphs and rings. Override <see cref="Build"/>.</summary>
public abstract class MeshGraphic : Graphic
{
    private readonly List<UiVertex> _vertices = [];
    private readonly List<int> _triangles = [];
    private (int Changes, Vector2 Size, Color Color) _built = (-1, default, default);
    private int _changes;

    public Texture? Texture;

    /// <summary>Counts the builds.</summary>
    public int Version { get; private set; }

    public ReadOnlySpan<UiVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    /// <summary>Three vertex numbers for each triangle.</summary>
    public ReadOnlySpan<int> Triangles => CollectionsMarshal.AsSpan(_triangles);

    /// <summary>Call when something changed that <see cref="Build"/> reads; size and colour are watched already.</summary>
    public void MarkForBuild() => _changes++;

    /// <summary>The drawn part calls this before it reads the triangles.</summary>
    public void Refresh()
    {
        var now = (_changes, Rect?.Size ?? Vector2.Zero, Color);
        if (_built == now) return;
        _built = now;
        _vertices.Clear();
        _triangles.Clear();
        Build(_vertices, _triangles);
        foreach (var component in SceneObject.Components)
        {
            if (component is IMeshModifier { } modifier && component.Enabled) modifier.Modify(_vertices, _triangles);
        }

        Version++;
    }

    protected abstract void Build(List<UiVertex> vertices, List<int> triangles);
}

/// <summary>A component that changes the triangles of the mesh graphic beside it.</summary>
public interface IMeshModifier
{
    void Modify(List<UiVertex> vertices, List<int> triangles);
}

/// <summary>A component that replaces the material of the graphic beside it while it draws.</summary>
public interface IMaterialModifier
{
    Material? GetMaterial(Material? material);
}
