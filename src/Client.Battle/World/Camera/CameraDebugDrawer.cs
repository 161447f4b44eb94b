using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Draws lines into the world for whoever looks for a fault. It belongs to a camera's object; anybody may ask.</summary>
public sealed class CameraDebugDrawer : Component
{
    private const float Width = 0.05f;

    [ThreadStatic]
    private static List<DebugLine>? _lines;

    private readonly List<LineRenderer> _drawn = [];
    private Material? _lineMaterial;

    private static List<DebugLine> Lines => _lines ??= [];

    /// <param name="duration">Seconds; 0 for one frame.</param>
    public static void DrawLine(Vector3 start, Vector3 end, Color color, float duration = 0) =>
        Lines.Add(new DebugLine(start, end, Runtime.Current.Clock.Time + duration, color));

    /// <inheritdoc cref="DrawLine"/>
    public static void DrawRay(Vector3 start, Vector3 direction, Color color, float duration = 0) =>
        DrawLine(start, start + direction, color, duration);

    /// <summary>Shows what was asked for, and forgets what has had its time.</summary>
    public void DrawLines()
    {
        Lines.RemoveAll(static line => line.DestroyTime < Runtime.Current.Clock.Time);
        while (_drawn.Count < Lines.Count) _drawn.Add(AddLine());
        for (var index = 0; index < _drawn.Count; index++)
        {
            var line = _drawn[index];
            line.Enabled = index < Lines.Count;
            if (!line.Enabled) continue;
            (line.Points[0], line.Points[1]) = (Lines[index].Start, Lines[index].End);
            line.Colors = Gradient.Constant(Lines[index].Color);
        }
    }

    protected override void OnLateUpdate() => DrawLines();

    protected override void OnDestroyed() => Lines.Clear();

    private LineRenderer AddLine()
    {
        var line = new SceneObject("Line", Transform).AddComponent<LineRenderer>();
        line.SharedMaterial = _lineMaterial ??= new Material("particle");
        (line.CastsShadows, line.WidthFactor, line.Width) = (false, Width, Curve.Constant(1));
        line.Points.AddRange([default, default]);
        return line;
    }

    private readonly record struct DebugLine(Vector3 Start, Vector3 End, double DestroyTime, Color Color);
}
