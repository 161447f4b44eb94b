using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Makes the quads of what has no mesh: ribbons and particles, always turned to the camera.</summary>
internal sealed class StreamBuilder
{
    /// <summary>A particle's size as a share of the view's height, at which nothing is left of it.</summary>
    private const float GoneAt = 0.95f;
    private const float FadeSpan = 0.5f;

    /// <summary>
    /// Shares of the camera's clearing: what smokes and burns between the camera and whom it follows is gone at the first and whole at the
    /// second.
    /// </summary>
    private const float ClearUpTo = 0.3f;
    private const float WholeFrom = 1.1f;

    /// <summary>What large smoke leaves of itself before somebody who must be seen.</summary>
    private const float Veil = 0.2f;

    /// <summary>Radii of whoever must be seen: smaller pictures hide nothing of him, larger ones all.</summary>
    private const float SmallVeil = 0.2f;
    private const float LargeVeil = 0.6f;

    /// <summary>Metres by which what lies flat comes towards the camera.</summary>
    private const float FlatLift = 1.2f;

    private readonly List<StreamVertex> _corners = new(32768);
    private readonly List<float> _distances = new(1024);
    private readonly List<int> _order = new(1024);

    /// <summary>Of the view, in metres, at a distance of one metre.</summary>
    private float _viewHeight;

    /// <summary>The camera's, in metres.</summary>
    private float _clearing;

    private Vector4 _followed;
    private Vector4 _aimed;

    /// <summary>The last two corners of the ribbon that is being made.</summary>
    private (StreamVertex Left, StreamVertex Right)? _ribbonEnd;

    public ReadOnlySpan<StreamVertex> Corners => CollectionsMarshal.AsSpan(_corners);

    public void Clear() => _corners.Clear();

    public void Add(Renderer renderer, Camera camera)
    {
        _viewHeight = 2 * MathF.Tan(camera.FieldOfView * Vectors.RadiansPerDegree / 2);
        (_clearing, _followed, _aimed) = (camera.Clearing, camera.Followed, camera.Aimed);
        var look = new ParticleLook(renderer.SharedMaterial);
        if (renderer is LineRenderer line) AddRibbon(line, camera.Transform.Position, look);
        else if (renderer is ParticleSystem particles) AddParticles(particles, camera.Transform, look);
    }

    /// <summary>
    /// From 0 to 1: how much is left of something at a distance from the lens. What would fill the view fades: it would blind the player,
    /// and its pixels cost the most.
    /// </summary>
    private float Strength(float distance, float half)
    {
        var room = Math.Clamp((GoneAt - (2 * half / (distance * _viewHeight))) / FadeSpan, 0, 1);
        return _clearing > 0 ? room * Math.Clamp((((distance - half) / _clearing) - ClearUpTo) / (WholeFrom - ClearUpTo), 0, 1) : room;
    }

    /// <summary>From 0 to 1: how much is left of a picture that may lie between the eye and somebody.</summary>
    private static float Unveil(Vector3 at, float half, Vector3 eye, Vector4 somebody)
    {
        var (way, radius) = (somebody.AsVector3() - eye, somebody.W);
        if (radius <= 0 || half <= radius * SmallVeil) return 1;
        var length = MathF.Max(way.Length(), 0.1f);
        var depth = Vector3.Dot(at - eye, way) / length;
        if (depth <= 0) return 1;
        // Around him, the nearer half of a cloud thins out.
        var before = Math.Clamp((length + radius - depth) / (2 * radius), 0, 1);
        var aside = Vector3.Distance(at, eye + (way * (depth / length)));
        var hidden = Math.Clamp((half + (radius * MathF.Min(depth / length, 1)) - aside) / half, 0, 1);
        var large = Math.Clamp(((half / radius) - SmallVeil) / (LargeVeil - SmallVeil), 0, 1);
        return 1 - ((1 - Veil) * before * hidden * large);
    }

    private void AddParticles(ParticleSystem system, Transform camera, in ParticleLook look)
    {
        var (eye, right, up) = (camera.Position, camera.Right, camera.Up);
        ref readonly var place = ref system.Transform.LocalToWorld;
        _distances.Clear();
        _order.Clear();
        var particles = system.Particles;
        for (var index = 0; index < particles.Length; index++)
        {
            var at = system.UsesWorldSpace ? particles[index].Position : Vector3.Transform(particles[index].Position, place);
            _distances.Add(-Vector3.DistanceSquared(at, eye));
            _order.Add(index);
        }

        CollectionsMarshal.AsSpan(_distances).Sort(CollectionsMarshal.AsSpan(_order));
        var scale = system.UsesWorldSpace ? 1 : new Vector3(place.M11, place.M12, place.M13).Length();
        foreach (var index in _order)
        {
            ref readonly var particle = ref particles[index];
            var (at, velocity) = (particle.Position, particle.Velocity);
            if (!system.UsesWorldSpace) (at, velocity) = (Vector3.Transform(at, place), Vector3.TransformNormal(velocity, place));
            var (half, color) = (system.SizeOf(particle) / 2 * scale, system.ColorOf(particle));
            var distance = MathF.Max(Vector3.Distance(at, eye), 0.1f);
            half = look.Widen(half, distance * _viewHeight);
            // No streak reaches back behind its birthplace.
            var tail = velocity * MathF.Min(system.Stretch, particle.StartLifetime - particle.RemainingLifetime);
            var isOnGround = system is { Facing: ParticleFacing.Sky, Lean: 0 };
            if (!isOnGround)
            {
                var nearest = system.Stretch > 0
                    ? MathF.Max(Vector3.Distance(Vector3.Lerp(at - tail, at, Nearest(at - tail, at, eye)), eye), 0.1f)
                    : distance;
                var seen = Unveil(at, half, eye, _followed) * Unveil(at, half, eye, _aimed);
                color = color.WithAlpha(color.A * Strength(nearest, half) * seen);
            }

            if (color.A <= 0) continue;
            if (system.Stretch > 0)
            {
                AddStreak(at, tail, half, color, eye, look);
                continue;
            }

            var sight = (at - eye) / distance;
            var (x, y, lift) = system.Facing switch
            {
                ParticleFacing.Sky => Across(-Vector3.UnitY, system.Transform.Forward, sight, system.Lean),
                ParticleFacing.Travel => Across(Vectors.Normalize(velocity), Vectors.AnyPerpendicular(velocity), sight, system.Lean),
                _ => (right, up, half * 0.8f),
            };
            AddPicture(at, x * half, y * half, particle.Rotation, color, eye, MathF.Min(0.5f, lift / distance), look);
        }

        static (Vector3, Vector3, float) Across(Vector3 normal, Vector3 top, Vector3 sight, float lean)
        {
            normal = Vectors.Normalize(Vector3.Lerp(normal, Vector3.Dot(normal, sight) < 0 ? -sight : sight, lean));
            var side = Vectors.Normalize(Vector3.Cross(top, normal));
            return (side, Vector3.Cross(normal, side), FlatLift);
        }
    }

    /// <summary>It is drawn by a share of its distance nearer than it is, so that the ground does not slice it.</summary>
    private void AddPicture(
        Vector3 at, Vector3 right, Vector3 up, float degrees, Color color, Vector3 eye, float nearer, in ParticleLook look)
    {
        at = Vector3.Lerp(at, eye, nearer);
        var (sine, cosine) = MathF.SinCos(degrees * Vectors.RadiansPerDegree);
        Vector3 x = ((right * cosine) + (up * sine)) * (1 - nearer), y = ((up * cosine) - (right * sine)) * (1 - nearer);
        // However it is turned, its upper side faces the sky.
        AddQuad(at - x - y, at - x + y, at + x + y, at + x - y, look.Pack(color, y.Y < 0), look.Pack(color, y.Y >= 0), look);
    }

    private void AddStreak(Vector3 at, Vector3 along, float half, Color color, Vector3 eye, in ParticleLook look)
    {
        var side = Vector3.Cross(along, eye - at);
        if (side.LengthSquared() < 1e-12f) return;
        side = Vector3.Normalize(side) * half;
        // Its ends face the camera, so that what flies straight at it or away is still seen.
        var end = Vector3.Cross(Vectors.Normalize(eye - at), side);
        var (from, to, packed) = (at - along - end, at + end, look.Pack(color, true));
        AddQuad(from - side, from + side, to + side, to - side, packed, packed, look);
    }

    private void AddQuad(
        Vector3 lowLeft, Vector3 highLeft, Vector3 highRight, Vector3 lowRight, uint low, uint high, in ParticleLook look) =>
        Add(
            new(lowLeft, look.At(0, 0), low, default), new(highLeft, look.At(0, 1), high, default),
            new(highRight, look.At(1, 1), high, default), new(lowRight, look.At(1, 0), low, default));

    private void AddRibbon(LineRenderer line, Vector3 eye, in ParticleLook look)
    {
        var points = CollectionsMarshal.AsSpan(line.Points);
        var count = points.Length + (line.IsClosed ? 1 : 0);
        if (points.Length < 2) return;
        _ribbonEnd = null;
        for (var index = 0; index < count; index++)
        {
            var (at, before, after) = (Place(line, points, index), Place(line, points, index - 1), Place(line, points, index + 1));
            if (index > 0) AddPassage(line, before, at, index - 1, count - 1, eye, look);
            AddRibbonPoint(line, at, after - before, index / (float)(count - 1), eye, look);
        }
    }

    /// <summary>A long piece that passes the lens fades there, and not at its far ends.</summary>
    private void AddPassage(LineRenderer line, Vector3 from, Vector3 to, int index, int pieces, Vector3 eye, in ParticleLook look)
    {
        var (length, nearest) = (Vector3.Distance(from, to), Nearest(from, to, eye));
        var reach = MathF.Max(_clearing * WholeFrom, 1);
        if (length < reach || Vector3.Distance(Vector3.Lerp(from, to, nearest), eye) > reach) return;
        for (var side = -1; side <= 1; side++)
        {
            var part = nearest + (side * reach / length);
            if (part is > 0 and < 1) AddRibbonPoint(line, Vector3.Lerp(from, to, part), to - from, (index + part) / pieces, eye, look);
        }
    }

    private void AddRibbonPoint(LineRenderer line, Vector3 at, Vector3 along, float share, Vector3 eye, in ParticleLook look)
    {
        var side = Vector3.Cross(along, eye - at);
        var (length, distance) = (side.Length(), MathF.Max(Vector3.Distance(at, eye), 0.1f));
        var half = look.Widen(line.Width.Evaluate(share) * line.WidthFactor / 2, distance * _viewHeight);
        side = length > 1e-6f ? side / length * half : Vector3.Zero;
        var color = line.Colors.Evaluate(share);
        var packed = look.Pack(color.WithAlpha(color.A * Strength(distance, half)), true);
        var (left, right) = (
            new StreamVertex(at - side, look.At(share, 0), packed, default),
            new StreamVertex(at + side, look.At(share, 1), packed, default));
        if (_ribbonEnd is var (lastLeft, lastRight)) Add(lastLeft, left, right, lastRight);
        _ribbonEnd = (left, right);
    }

    /// <summary>The share of the way between two points at which it is nearest to a third.</summary>
    private static float Nearest(Vector3 from, Vector3 to, Vector3 eye)
    {
        var way = to - from;
        return Math.Clamp(Vector3.Dot(eye - from, way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1);
    }

    private static Vector3 Place(LineRenderer line, ReadOnlySpan<Vector3> points, int index)
    {
        index = line.IsClosed ? (index + points.Length) % points.Length : Math.Clamp(index, 0, points.Length - 1);
        return line.UsesWorldSpace ? points[index] : line.Transform.TransformPoint(points[index]);
    }

    private void Add(in StreamVertex a, in StreamVertex b, in StreamVertex c, in StreamVertex d)
    {
        _corners.Add(a);
        _corners.Add(b);
        _corners.Add(c);
        _corners.Add(d);
    }
}
