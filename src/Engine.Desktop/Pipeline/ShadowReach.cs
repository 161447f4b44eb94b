using System.Numerics;

namespace Engine.Desktop;

/// <summary>
/// Knows where shadows of moving things can fall: seen from the sun, a shadow lies behind its caster. What none of them touches is
/// drawn without looking them up, which is most of a large scene.
/// </summary>
internal sealed class ShadowReach
{
    /// <summary>Sets of more copies than this are not looked through.</summary>
    private const int MostCopies = 200;

    private readonly List<Vector3> _casters = new(512);
    private Matrix4x4 _view;

    /// <param name="results">The camera's.</param>
    /// <param name="view">Into the light's space.</param>
    public void Find(CullingResults results, in Matrix4x4 view)
    {
        _view = view;
        _casters.Clear();
        foreach (ref readonly var item in results.Items)
        {
            if (!item.CastsShadow) continue;
            var place = Vector3.Transform(item.Centre, view);
            _casters.Add(new Vector3(place.X, place.Y, item.Radius));
        }
    }

    public bool Touches(in VisibleItem item, ReadOnlySpan<MeshCopy> copies)
    {
        if (item.CopyCount == 0) return Touches(item.Centre, item.Radius);
        if (item.CopyCount > MostCopies) return true;
        var radius = item.Mesh is { } mesh ? (mesh.Max - mesh.Min).Length() / 2 : 0;
        foreach (ref readonly var copy in copies.Slice(item.FirstCopy, item.CopyCount))
        {
            if (Touches(copy.At, radius * copy.Size)) return true;
        }

        return false;
    }

    private bool Touches(Vector3 centre, float radius)
    {
        var place = Vector3.Transform(centre, _view);
        foreach (var caster in _casters)
        {
            var (x, y, reach) = (caster.X - place.X, caster.Y - place.Y, caster.Z + radius);
            if ((x * x) + (y * y) < reach * reach) return true;
        }

        return false;
    }
}
