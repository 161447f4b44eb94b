using System.Numerics;

namespace Engine.Desktop;

/// <summary>Muzzle flashes and explosions light what is near: the two point lights that matter most.</summary>
internal sealed class LampSetup
{
    private const int Most = 2;

    /// <summary>In a lamp's own ranges. From farther away it lights a few pixels, and whole tiles of land would pay for them.</summary>
    private const float SeenWithin = 4;

    private static readonly int KeywordId = NameId.Of(ShaderNames.Lamps);
    private static readonly int PlacesId = NameId.Of("_Lamps");
    private static readonly int ColorsId = NameId.Of("_LampColors");

    private readonly Vector4[] _places = new Vector4[Most];
    private readonly Vector4[] _colors = new Vector4[Most];
    private readonly float[] _weights = new float[Most];

    /// <summary>A lamp's light falls onto the item; all others are drawn without the cost.</summary>
    public bool Reaches(in VisibleItem item, ReadOnlySpan<MeshCopy> copies)
    {
        if (item.CopyCount == 0) return Reaches(item.Centre, item.Radius);
        if (_weights[0] <= 0) return false;
        var radius = (item.Mesh!.Max - item.Mesh.Min).Length();
        foreach (ref readonly var copy in copies.Slice(item.FirstCopy, item.CopyCount))
        {
            if (Reaches(copy.At, radius * copy.Size)) return true;
        }

        return false;
    }

    public void Execute(GGXRenderContext context)
    {
        Array.Clear(_weights);
        Array.Clear(_colors);
        var eye = context.Camera.Transform.Position;
        foreach (var light in context.CullingResults.Lights)
        {
            if (light.Kind == LightKind.Directional || light.Intensity <= 0 || light.Range <= 0) continue;
            var at = light.Transform.Position;
            var away = Vector3.Distance(at, eye);
            var intensity = light.Intensity * Math.Clamp(SeenWithin - (away / light.Range), 0, 1);
            var weight = intensity * light.Range / (10 + away);
            var slot = weight > _weights[0] ? 0 : 1;
            if (weight <= _weights[slot]) continue;
            if (slot == 0) (_weights[1], _places[1], _colors[1]) = (_weights[0], _places[0], _colors[0]);
            _weights[slot] = weight;
            _places[slot] = new Vector4(at, 1 / (light.Range * light.Range));
            _colors[slot] = (light.Color * intensity).ToVector();
        }

        context.Device.SetKeyword(KeywordId, _weights[0] > 0);
        if (_weights[0] <= 0) return;
        context.Device.SetGlobal(PlacesId, _places);
        context.Device.SetGlobal(ColorsId, _colors);
    }

    private bool Reaches(Vector3 centre, float radius)
    {
        for (var lamp = 0; lamp < Most && _weights[lamp] > 0; lamp++)
        {
            if (Vector3.Distance(_places[lamp].AsVector3(), centre) < radius + (1 / MathF.Sqrt(_places[lamp].W))) return true;
        }

        return false;
    }
}
