using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Plain shapes that stand in the world where the prediction wants to see them. Nothing collides with them.</summary>
public sealed class DebugMarkers : IDisposable
{
    private const int MaxMarkers = 200;

    /// <summary>A ball is 2 across, a marker a third of a metre.</summary>
    private const float MarkerScale = 1f / 6;

    private readonly SceneObject _root = new("DebugMarkers");
    private readonly Queue<MeshRenderer> _debugMarkers = new();
    private readonly Mesh _ball = Ball.Create(10, 6);
    private readonly Texture _white = new(1, 1, [255, 255, 255, 255]);
    private MeshRenderer? _debugCube;

    public DebugMarkers() => _root.KeepAcrossScenes();

    public bool AreShown
    {
        set => _root.Active = value;
    }

    public void SetCube(Vector3 position)
    {
        _debugCube ??= Create("Cube", BlockMesh.Create(Vector3.One), 1);
        _debugCube.Transform.Position = position;
    }

    /// <summary>Once there are enough, the oldest marker becomes the new one.</summary>
    public void Add(Vector3 position, Color color)
    {
        var marker = _debugMarkers.Count < MaxMarkers ? Create("Marker", _ball, MarkerScale) : _debugMarkers.Dequeue();
        marker.SharedMaterial!.Color = color;
        marker.Transform.Position = position;
        _debugMarkers.Enqueue(marker);
    }

    public void Dispose() => _root.Destroy();

    private MeshRenderer Create(string name, Mesh mesh, float scale)
    {
        var shape = new SceneObject(name, _root.Transform).AddComponent<MeshRenderer>();
        (shape.Mesh, shape.CastsShadows) = (mesh, false);
        shape.SharedMaterial = new Material("unlit") { MainTexture = _white, Color = Color.White };
        shape.Transform.LocalScale = new Vector3(scale);
        return shape;
    }
}
