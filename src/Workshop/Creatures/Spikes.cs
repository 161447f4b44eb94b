/*
 * Builds tapering spikes and glass crystals through the mesh pens. Neither method sets bones, so
 * callers must do that first.
 */
namespace Workshop;

/// <summary>The pointed forms that horns, claws, teeth, quills and crystals share.</summary>
internal static class Spikes
{
    /// <summary>A cone that bends down, with one ring for each colour from root to tip.</summary>
    public static void Spike(
        this MeshPen pen, Vector3 at, Vector3 along, float length, float girth, float bend, int sides, ReadOnlySpan<Paint> paints)
    {
        along = Vector3.Normalize(along);
        // For a nearly upright spike the projection would shrink towards zero, so another axis
        // takes over.
        var up = MathF.Abs(along.Y) > 0.95f ? -Vector3.UnitZ : Vector3.Normalize(Vector3.UnitY - (along * along.Y));
        // The root is sunk by 0.4 girths, which the steps below add to the length. Two paints are
        // the least, since share divides by the ring count.
        var (point, rings) = (at - (along * girth * 0.4f), paints.Length - 1);
        Span<Vector3> path = stackalloc Vector3[rings + 1];
        Span<float> radius = stackalloc float[rings + 1];
        for (var ring = 0; ring <= rings; ring++)
        {
            var share = ring / (float)rings;
            path[ring] = point;
            radius[ring] = (girth * (1 - MathF.Pow(share, 1.6f))) + 0.002f;
            point += Vector3.Normalize(along - (up * bend * share * 1.6f)) * (length + (girth * 0.4f)) / rings;
        }

        var first = pen.Vertices.Count;
        pen.Surface = Surface.Of(0, 0.55f);
        pen.Tube(path, radius, sides);
        // Tube lays the corners ring by ring: with 4 sides, corner 9 takes paint 2.
        for (var index = first; index < pen.Vertices.Count; index++)
            pen.Vertices[index] = pen.Vertices[index] with { Color = paints[(index - first) / sides].ToVertex() };
    }

    /// <summary>A cut prism of glass around a glowing thread.</summary>
    public static void Crystal(MeshPen pen, MeshPen glass, Vector3 at, Vector3 along, float length, float girth, Paint paint)
    {
        pen.With(paint, 0.3f, 0.9f).Turn(at, along, 3, false, new Vector2(-girth, girth * 0.4f), new Vector2(length * 0.8f, 0));
        // Slender crystals keep a short point: length 1 and girth 0.05 put the shoulder at 0.8,
        // girth 0.2 at 0.6.
        var shoulder = MathF.Max(length * 0.6f, length - (girth * 4));
        glass.With(paint, 1, 0.3f).Turn(at, along, 5, false, new(-girth, girth * 0.85f), new(shoulder, girth), new(length, 0));
    }
}
