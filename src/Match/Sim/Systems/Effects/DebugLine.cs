using Engine;

namespace Tharn.Sim.Systems;

/// <summary>Shows a line in the world for a while: what a rule looked at, say. Nothing calls it for good.</summary>
public static class DebugLine
{
    private const float Width = 0.1f;

    public static void Draw(Vector3 from, Vector3 to, float lifetimeS, string name, Color? color = null)
    {
        var line = new SceneObject(name).AddComponent<LineRenderer>();
        line.Points = [from, to];
        line.Width = Curve.Constant(Width);
        line.SharedMaterial = new Material("unlit-transparent");
        if (color is { } own) line.Colors = Gradient.Constant(own);
        line.SceneObject.Destroy(lifetimeS);
    }
}
