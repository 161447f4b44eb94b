using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Makes the quads of what has no mesh: ribbons and particles, always turned to the camera.</summary>
internal sealed class StreamBuilder
{
    private readonly List<StreamVertex> _corners = [];

    public ReadOnlySpan<StreamVertex> Build(Renderer renderer, GGXRenderContext context)
    {
        _corners.Clear();
        if (renderer is LineRenderer line) AddRibbon(line, context.Camera.Transform.Position);
        return CollectionsMarshal.AsSpan(_corners);
    }

    private void AddRibbon(LineRenderer line, Vector3 eye)
    {
        var points = CollectionsMarshal.AsSpan(line.Points);
        var count = points.Length + (line.IsClosed ? 1 : 0);
        if (points.Length < 2) return;
        StreamVertex left = default, right = default;
        for (var index = 0; index < count; index++)
        {
            var (at, before, after) = (Place(line, points, index), Place(line, points, index - 1), Place(line, points, index + 1));
            var share = index / (float)(count - 1);
            var side = Vector3.Cross(after - before, eye - at);
            var length = side.Length();
            side = length > 1e-6f ? side / length * (line.Width.Evaluate(share) * line.WidthFactor / 2) : Vector3.Zero;
            var color = line.Colors.Evaluate(share);
            var packed = new Color(color.R * color.A, color.G * color.A, color.B * color.A, color.A).ToBytes();
            var (nextLeft, nextRight) = (new StreamVertex(at - side, new Vector4(share, 0, 0, 0), packed, default), new StreamVertex(at + side, new Vector4(share, 1, 0, 0), packed, default));
            if (index > 0) _corners.AddRange([left, nextLeft, nextRight, right]);
            (left, right) = (nextLeft, nextRight);
        }
    }

    private static Vector3 Place(LineRenderer line, ReadOnlySpan<Vector3> points, int index)
    {
        index = line.IsClosed ? (index + points.Length) % points.Length : Math.Clamp(index, 0, points.Length - 1);
        return line.UsesWorldSpace ? points[index] : line.Transform.TransformPoint(points[index]);
    }
}
