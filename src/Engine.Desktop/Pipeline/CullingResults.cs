using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>What a camera asks for when it looks around.</summary>
public struct CullingParameters
{
    internal Camera Camera;
    internal Vector3 Position;
    internal int LayerMask;

    /// <summary>How far from the camera shadows matter.</summary>
    public float ShadowDistance;

    /// <summary>False where the camera has no picture to draw.</summary>
    internal static bool TryGet(Camera camera, out CullingParameters parameters)
    {
        parameters = new CullingParameters { Camera = camera, Position = camera.Transform.Position, LayerMask = camera.CullingMask };
        var rect = camera.PixelRect;
        return rect.Z >= 1 && rect.W >= 1 && camera.Near < camera.Far;
    }
}

/// <summary>The renderers and lights that matter for one camera. Its lists are reused from camera to camera.</summary>
public sealed class CullingResults
{
    /// <summary>Bones move, so a skinned mesh may reach farther than at rest.</summary>
    private const float SkinnedReach = 1.3f;

    private readonly Plane[] _planes = new Plane[6];
    private readonly List<VisibleItem> _items = new(4096);
    private readonly List<Light> _lights = new(64);
    private Vector4[] _pose = new Vector4[8192];
    private MeshCopy[] _copies = new MeshCopy[1024];
    private int _rowCount;
    private int _copyCount;
    private int _copyRoom;

    internal Span<VisibleItem> Items => CollectionsMarshal.AsSpan(_items);

    public ReadOnlySpan<Light> Lights => CollectionsMarshal.AsSpan(_lights);

    internal ReadOnlySpan<Vector4> Pose => _pose;

    /// <summary>The order within an item is free.</summary>
    internal Span<MeshCopy> Copies => _copies;

    /// <summary>Something that moves casts a shadow near the camera.</summary>
    public bool HasShadowCasters { get; private set; }

    public void Cull(in CullingParameters parameters, Runtime runtime)
    {
        _items.Clear();
        _lights.Clear();
        (_rowCount, _copyCount, _copyRoom, HasShadowCasters) = (0, 0, 0, false);
        parameters.Camera.GetFrustumPlanes(_planes);
        foreach (var light in runtime.Tracked<Light>())
        {
            if (light.Kind == LightKind.Directional || IsInView(light.Transform.Position, light.Range)) _lights.Add(light);
        }

        foreach (var renderer in runtime.Tracked<Renderer>())
        {
            if ((parameters.LayerMask & (1 << renderer.SceneObject.Layer)) == 0 || renderer.SharedMaterials.Length == 0) continue;
            if (renderer is ScatterRenderer scatter) AddCopies(scatter, parameters);
            else if (renderer is ParticleSystem particles) AddParticles(particles, parameters, runtime.Clock.Frame);
            else Add(renderer, parameters, runtime.Clock.Frame);
        }
    }

    private void Add(Renderer renderer, in CullingParameters parameters, int frame)
    {
        if (renderer is MeshRenderer { Mesh: null }) return;
        var skinned = renderer as SkinnedMeshRenderer;
        var world = (skinned?.RootBone ?? renderer.Transform).LocalToWorld;
        var (min, max) = renderer.LocalBounds;
        var centre = Vector3.Transform((min + max) / 2, world);
        var radius = (max - min).Length() / 2 * LargestScale(world) * (skinned is null ? 1 : SkinnedReach);
        var distance = Vector3.Distance(centre, parameters.Position);
        var isSeen = IsInView(centre, radius) && (!renderer.IsStatic || IsBoxInView(centre, (max - min) / 2, world));
        var casts = renderer is MeshRenderer { CastsShadows: true, IsStatic: false } && distance - radius < parameters.ShadowDistance;
        if (!isSeen && !casts) return;
        if (isSeen) renderer.LastSeenFrame = frame;
        HasShadowCasters |= casts;
        var item = new VisibleItem
        {
            Renderer = renderer, Mesh = (renderer as MeshRenderer)?.MeshAt(distance),
            ShadowMesh = (renderer as MeshRenderer)?.ShadowMeshAt(distance), World = world, Centre = centre, Radius = radius,
            Distance = distance, IsSeen = isSeen, CastsShadow = casts,
            IsInTheWay = IsInTheWay(renderer, centre, radius, parameters),
        };
        if (skinned is not null) AddPose(skinned, ref item);
        _items.Add(item);
    }

    /// <summary>Counts hidden copies too, so that the room is the same wherever the camera looks.</summary>
    private void ReserveCopies(int count)
    {
        _copyRoom += count;
        if (_copyRoom > _copies.Length) Array.Resize(ref _copies, (int)BitOperations.RoundUpToPowerOf2((uint)_copyRoom));
    }

    private void AddPose(SkinnedMeshRenderer renderer, ref VisibleItem item)
    {
        var binds = renderer.Mesh!.BindPoses;
        var count = Math.Min(renderer.Bones.Length, binds.Length);
        if (_rowCount + (count * 3) > _pose.Length) Array.Resize(ref _pose, Math.Max(_pose.Length * 2, _rowCount + (count * 3)));
        (item.FirstRow, item.RowCount) = (_rowCount, count * 3);
        for (var bone = 0; bone < count; bone++)
        {
            var place = renderer.Bones[bone] is { } transform ? binds[bone] * transform.LocalToWorld : item.World;
            _pose[_rowCount++] = new Vector4(place.M11, place.M21, place.M31, place.M41);
            _pose[_rowCount++] = new Vector4(place.M12, place.M22, place.M32, place.M42);
            _pose[_rowCount++] = new Vector4(place.M13, place.M23, place.M33, place.M43);
        }
    }

    private void AddCopies(ScatterRenderer renderer, in CullingParameters parameters)
    {
        if (renderer.Mesh is not { } mesh) return;
        var copies = renderer.Copies;
        ReserveCopies(copies.Length);
        var (centre, radius) = ((mesh.Min + mesh.Max) / 2, (mesh.Max - mesh.Min).Length() / 2);
        var (first, nearest, range) = (_copyCount, float.MaxValue, renderer.Range * renderer.Range);
        var isInTheWay = false;
        foreach (ref readonly var copy in copies.AsSpan())
        {
            var away = Vector3.DistanceSquared(copy.At, parameters.Position);
            if (away > range) continue;
            if (renderer.ThinsOut)
            {
                var share = 0.35f + (0.65f * (copy.Phase * 0.37f % 1));
                if (away > range * share * share) continue;
            }

            var middle = copy.At + (copy.Size * new Vector3(
                (centre.X * copy.Cosine) + (centre.Z * copy.Sine), centre.Y, (centre.Z * copy.Cosine) - (centre.X * copy.Sine)));
            if (!IsInView(middle, radius * copy.Size)) continue;
            isInTheWay |= IsInTheWay(renderer, middle, radius * copy.Size, parameters);
            _copies[_copyCount++] = copy;
            nearest = MathF.Min(nearest, away);
        }

        if (_copyCount == first) return;
        _items.Add(new VisibleItem
        {
            Renderer = renderer, Mesh = mesh, World = Matrix4x4.Identity, Distance = MathF.Sqrt(nearest), Centre = parameters.Position,
            FirstCopy = first, CopyCount = _copyCount - first, IsSeen = true, IsInTheWay = isInTheWay,
        });
    }

    /// <summary>Flat pictures are made while drawing; particles with a mesh are copies of it.</summary>
    private void AddParticles(ParticleSystem system, in CullingParameters parameters, int frame)
    {
        if (system.ParticleCount == 0 || system.IsDrawnByCanvas) return;
        if (system.Mesh is not { } mesh)
        {
            Add(system, parameters, frame);
            return;
        }

        var particles = system.Particles;
        ReserveCopies(particles.Length);
        var first = _copyCount;
        foreach (ref readonly var particle in particles)
        {
            var at = system.UsesWorldSpace ? particle.Position : system.Transform.TransformPoint(particle.Position);
            var (sine, cosine) = MathF.SinCos(particle.Rotation * Vectors.RadiansPerDegree);
            _copies[_copyCount++] = new MeshCopy(at, system.SizeOf(particle), sine, cosine, 1, 0);
        }

        var distance = Vector3.Distance(system.Transform.Position, parameters.Position);
        system.LastSeenFrame = frame;
        _items.Add(new VisibleItem
        {
            Renderer = system, Mesh = mesh, World = Matrix4x4.Identity, Distance = distance, Centre = system.Transform.Position,
            FirstCopy = first, CopyCount = _copyCount - first, IsSeen = true,
        });
    }

    private static bool IsInTheWay(Renderer renderer, Vector3 centre, float radius, in CullingParameters parameters) =>
        renderer.GivesWay && ((renderer.GivesWayWithin > 0 && parameters.Camera.FreeSight > 0)
            || Vector3.Distance(centre, parameters.Position)
                < radius + (renderer.GivesWayWithin > 0 ? renderer.GivesWayWithin : parameters.Camera.Clearing));

    private bool IsInView(Vector3 centre, float radius)
    {
        foreach (ref readonly var plane in _planes.AsSpan())
        {
            if (Plane.DotCoordinate(plane, centre) < -radius) return false;
        }

        return true;
    }

    /// <summary>What is wide and flat, such as land, leaves most of the sphere around it empty.</summary>
    private bool IsBoxInView(Vector3 centre, Vector3 half, in Matrix4x4 world)
    {
        var (x, y, z) = (
            half.X * new Vector3(world.M11, world.M12, world.M13), half.Y * new Vector3(world.M21, world.M22, world.M23),
            half.Z * new Vector3(world.M31, world.M32, world.M33));
        foreach (ref readonly var plane in _planes.AsSpan())
        {
            var reach = MathF.Abs(Vector3.Dot(plane.Normal, x)) + MathF.Abs(Vector3.Dot(plane.Normal, y))
                + MathF.Abs(Vector3.Dot(plane.Normal, z));
            if (Plane.DotCoordinate(plane, centre) < -reach) return false;
        }

        return true;
    }

    private static float LargestScale(in Matrix4x4 world) => MathF.Sqrt(MathF.Max(
        new Vector3(world.M11, world.M12, world.M13).LengthSquared(), MathF.Max(
            new Vector3(world.M21, world.M22, world.M23).LengthSquared(), new Vector3(world.M31, world.M32, world.M33).LengthSquared())));
}
