using System.Numerics;
using Client.Effects;
using Engine;

namespace Client.Battle;

/// <summary>On the look of a map: brings the sun, the painted sky and the textures that all surfaces share.</summary>
public sealed class BattleAir : Component
{
    /// <summary>Towards the sun; the painted sky has it in the same place.</summary>
    public Vector3 Sun = new(-0.72f, 0.52f, 0.46f);
    public Color SunColor = new(1, 0.695f, 0.4066f);
    public float SunStrength = 3.05f;

    protected override void OnCreated()
    {
        foreach (var name in (ReadOnlySpan<string>)["Grain", "Scales"])
        {
            if (SharedLook.Find(name) is { } texture) Runtime.Graphics.GlobalTextures[NameId.Of("_" + name)] = texture;
        }

        var sun = new SceneObject("Sun", Transform).AddComponent<Light>();
        sun.Transform.Rotation = Rotations.Look(-Sun);
        (sun.Color, sun.Intensity, sun.CastsShadows) = (SunColor, SunStrength, true);
        (GetComponent<Atmosphere>() ?? AddComponent<Atmosphere>()).Sky ??= SharedLook.Find("Sky");
    }
}
