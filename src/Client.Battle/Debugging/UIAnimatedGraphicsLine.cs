using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>A line of values that come in at the right edge and drift to the left, scaled to the values that it holds.</summary>
public sealed class UIAnimatedGraphicsLine : MeshGraphic
{
    private const float Shortest = 0.00001f;

    /// <summary>Points of the line.</summary>
    public int VertexCount = 1000;

    /// <summary>Seconds in which a point crosses the chart.</summary>
    public float Range;

    /// <summary>Half of the line's thickness, as a share of the chart's height.</summary>
    public float Width = 1;

    public float Min;
    public float Max;

    private Vector2[] _points = [];

    /// <summary>Oldest first, from 0 to 1 on both axes.</summary>
    public ReadOnlySpan<Vector2> Points => _points;

    public void AddValue(float value)
    {
        Array.Copy(_points, 1, _points, 0, _points.Length - 1);
        var kept = _points.AsSpan(..^1);
        var (low, high) = (value, value);
        foreach (var point in kept) (low, high) = (MathF.Min(low, ValueOf(point)), MathF.Max(high, ValueOf(point)));
        foreach (ref var point in kept) point.Y = Share(ValueOf(point), low, high);
        (Min, Max) = (low, high);
        _points[^1] = new Vector2(1, Share(value, low, high));
        MarkForBuild();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _points = new Vector2[Math.Max(VertexCount, 2)];
    }

    protected override void OnUpdate()
    {
        var step = Range > 0 ? Clock.DeltaTime / Range : 1;
        foreach (ref var point in _points.AsSpan()) point.X = MathF.Max(point.X - step, 0);
        MarkForBuild();
    }

    /// <summary>A ribbon with two corners at each point, across the mean of the ways in and out.</summary>
    protected override void Build(List<UiVertex> vertices, List<int> triangles)
    {
        var (corner, size) = (Rect!.Min, Rect.Size);
        var wayIn = Vector2.Zero;
        for (var index = 0; index < _points.Length; index++)
        {
            var wayOut = index + 1 < _points.Length ? Unit((_points[index + 1] - _points[index]) * size) : Vector2.Zero;
            var along = Unit(wayIn + wayOut);
            var (place, across) = (corner + (_points[index] * size), new Vector2(-along.Y, along.X) * Width * size.Y);
            vertices.Add(new UiVertex(new Vector3(place + across, 0), Color, default));
            vertices.Add(new UiVertex(new Vector3(place - across, 0), Color, default));
            wayIn = wayOut;
            var first = 2 * index;
            // What has reached the left edge is not drawn, or it would stand there as a bar.
            if (index > 0 && _points[index].X > 0) triangles.AddRange([first - 2, first, first - 1, first - 1, first, first + 1]);
        }
    }

    private static float Share(float value, float low, float high) => high > low ? Math.Clamp((value - low) / (high - low), 0, 1) : 0;

    private static Vector2 Unit(Vector2 way) => way.Length() > Shortest ? Vector2.Normalize(way) : Vector2.Zero;

    private float ValueOf(Vector2 point) => float.Lerp(Min, Max, point.Y);
}
