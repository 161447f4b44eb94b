using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Desktop;

/// <summary>
/// Knows where shadows of moving things can fall: seen from the sun, a shadow lies behind its caster. What none of them touches is
/// drawn without looking them up, which is most of a large scene. That pays only where no card draws.
/// </summary>
internal sealed class ShadowReach
{
    private readonly List<Vector4> _casters = new(512);

    /// <summary>Those that matter for what is split just now.</summary>
    private readonly List<Vector4> _near = new(512);

    /// <summary>Around each triangle.</summary>
    private readonly ConditionalWeakTable<Mesh, Vector4[]> _spheres = [];
    private Matrix4x4 _view;

    /// <summary>What casts shadows in this frame.</summary>
    /// <param name="results">The camera's.</param>
    /// <param name="view">Into the light's space.</param>
    public void TakeCasters(CullingResults results, in Matrix4x4 view)
    {
        _view = view;
        _casters.Clear();
        foreach (ref readonly var item in results.Items)
        {
            if (!item.CastsShadow) continue;
            var place = Vector3.Transform(item.Centre, view);
            _casters.Add(new Vector4(place, item.Radius));
        }
    }

    public void Clear() => _casters.Clear();

    /// <summary>Looks at everything that stands still when a scene appears, so that no fight has to wait for it.</summary>
    public void Prepare(Runtime runtime)
    {
        foreach (var renderer in runtime.Tracked<Renderer>())
        {
            if (renderer is MeshRenderer { IsStatic: true, Mesh: { } mesh }) _spheres.GetValue(mesh, FindSpheres);
        }
    }

    public bool Touches(in VisibleItem item) => Touches(item.Centre, item.Radius);

    /// <summary>Brings the copies that are touched to the front, and answers how many they are.</summary>
    public int Gather(in VisibleItem item, Span<MeshCopy> copies)
    {
        var (count, radius) = (0, (item.Mesh!.Max - item.Mesh.Min).Length() / 2);
        for (var index = 0; index < copies.Length; index++)
        {
            if (!Touches(copies[index].At, radius * copies[index].Size)) continue;
            (copies[count], copies[index]) = (copies[index], copies[count]);
            count++;
        }

        return count;
    }

    /// <summary>
    /// Sorts the triangles of something large that stands still: shadows of moving things can fall onto some of them, and only those pay
    /// for the lookup.
    /// </summary>
    /// <param name="reached">Gets the corners of those triangles.</param>
    /// <param name="free">Gets the corners of all others.</param>
    public void Split(in VisibleItem item, List<int> reached, List<int> free)
    {
        reached.Clear();
        free.Clear();
        _near.Clear();
        var (centre, toView) = (Vector3.Transform(item.Centre, _view), item.World * _view);
        foreach (var caster in _casters)
        {
            if (Touches(caster, centre, item.Radius)) _near.Add(caster);
        }

        var corners = item.Mesh!.Triangles;
        var spheres = _spheres.GetValue(item.Mesh, FindSpheres);
        var scale = new Vector3(item.World.M11, item.World.M12, item.World.M13).Length();
        for (var triangle = 0; triangle < spheres.Length; triangle++)
        {
            var place = Vector3.Transform(spheres[triangle].AsVector3(), toView);
            var into = IsReached(place, spheres[triangle].W * scale) ? reached : free;
            into.Add(corners[triangle * 3]);
            into.Add(corners[(triangle * 3) + 1]);
            into.Add(corners[(triangle * 3) + 2]);
        }
    }

    private static Vector4[] FindSpheres(Mesh mesh)
    {
        var spheres = new Vector4[mesh.TriangleCount];
        for (var triangle = 0; triangle < spheres.Length; triangle++)
        {
            var (a, b, c) = (
                mesh.Positions[mesh.Triangles[triangle * 3]], mesh.Positions[mesh.Triangles[(triangle * 3) + 1]],
                mesh.Positions[mesh.Triangles[(triangle * 3) + 2]]);
            var middle = (Vector3.Min(a, Vector3.Min(b, c)) + Vector3.Max(a, Vector3.Max(b, c))) / 2;
            var reach = MathF.Max(Vector3.Distance(middle, a), MathF.Max(Vector3.Distance(middle, b), Vector3.Distance(middle, c)));
            spheres[triangle] = new Vector4(middle, reach);
        }

        return spheres;
    }

    private bool IsReached(Vector3 place, float radius)
    {
        foreach (var caster in _near)
        {
            if (Touches(caster, place, radius)) return true;
        }

        return false;
    }

    /// <summary>A shadow lies behind its caster.</summary>
    private static bool Touches(Vector4 caster, Vector3 place, float radius)
    {
        var (x, y, reach) = (caster.X - place.X, caster.Y - place.Y, caster.W + radius);
        return (x * x) + (y * y) < reach * reach && place.Z + reach > caster.Z;
    }

    private bool Touches(Vector3 centre, float radius)
    {
        var place = Vector3.Transform(centre, _view);
        foreach (var caster in _casters)
        {
            if (Touches(caster, place, radius)) return true;
        }

        return false;
    }
}
