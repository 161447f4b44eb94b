using System.Numerics;
using Client.Effects;
using Engine;

namespace Client.Battle;

/// <summary>A shaft of light that rises from its object into the sky, and beats slowly.</summary>
public sealed class LightBeam : Component
{
    private readonly LineRenderer?[] _shafts = new LineRenderer?[2];

    public Color Color = Color.White;
    public float Height = 78;
    public float Width = 1.9f;

    protected override void OnCreated()
    {
        // A wide faint one around a narrow bright one.
        _shafts[0] = AddShaft(Width, Color * 0.55f);
        _shafts[1] = AddShaft(Width * 0.26f, Color.Lerp(Color, Color.White, 0.45f));
    }

    protected override void OnUpdate()
    {
        var beat = 0.85f + (0.15f * MathF.Sin((float)(Clock.Time * 2.1 % Math.Tau) + Transform.Position.X));
        _shafts[0]!.WidthFactor = Width * beat;
        _shafts[1]!.WidthFactor = Width * 0.26f * beat;
    }

    private LineRenderer AddShaft(float width, Color color)
    {
        var shaft = new SceneObject("Shaft", Transform).AddComponent<LineRenderer>();
        shaft.SharedMaterial = SharedLook.CreateStamp(Stamp.Glow);
        // A thin slice through the middle of the glow: soft at both sides, even along its way.
        shaft.SharedMaterial.Properties.SetVector(NameId.Of("_MainTex_ST"), new Vector4(0.002f, 0.492f, 0.374f, 0.004f));
        (shaft.UsesWorldSpace, shaft.WidthFactor, shaft.Width) = (false, width, Curve.Constant(1));
        shaft.Colors = new Gradient((0, color), (0.5f, color * 0.8f), (1, color.WithAlpha(0)));
        for (var step = 0; step <= 4; step++) shaft.Points.Add(new Vector3(0, Height * step / 4, 0));
        return shaft;
    }
}
