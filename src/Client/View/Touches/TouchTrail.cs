using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>A ribbon behind a finger that grows thin and goes.</summary>
public sealed class TouchTrail : MeshGraphic
{
    private const int MostPoints = 64;

    /// <summary>Seconds that a point stays.</summary>
    public float Lifetime = 0.3f;

    /// <summary>Of the end at the finger.</summary>
    public float Width = 10;

    private readonly List<(Vector2 Position, double Time)> _points = new(MostPoints);

    public void Begin() => _points.Clear();

    public void Add(Vector2 position)
    {
        if (_points.Count == MostPoints) _points.RemoveAt(0);
        _points.Add((position, Clock.UnscaledTime));
        MarkForBuild();
    }

    protected override void OnUpdate()
    {
        if (_points.Count == 0) return;
        _points.RemoveAll(point => point.Time + Lifetime < Clock.UnscaledTime);
        MarkForBuild();
    }

    protected override void Build(List<UiVertex> vertices, List<int> triangles)
    {
        for (var index = 0; index < _points.Count; index++)
        {
            var (position, time) = _points[index];
            var way = _points[Math.Min(index + 1, _points.Count - 1)].Position - _points[Math.Max(index - 1, 0)].Position;
            var left = way == Vector2.Zero ? way : Vector2.Normalize(new Vector2(-way.Y, way.X));
            var side = left * Width / 2 * (1 - (float)Math.Min((Clock.UnscaledTime - time) / Lifetime, 1));
            vertices.Add(new UiVertex(new Vector3(Rect!.Min + position + side, 0), Color, default));
            vertices.Add(new UiVertex(new Vector3(Rect.Min + position - side, 0), Color, default));
            var first = 2 * index;
            if (index > 0) triangles.AddRange([first - 2, first, first - 1, first - 1, first, first + 1]);
        }
    }
}
