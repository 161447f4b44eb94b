using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Makes the quads of what has no mesh: ribbons and particles, always turned to the camera.</summary>
internal sealed class StreamBuilder
{
    private readonly List<StreamVertex> _corners = [];
    private readonly List<float> _distances = [];
    private readonly List<int> _order = [];

    public ReadOnlySpan<StreamVertex> Build(Renderer renderer, Camera camera)
    {
        _corners.Clear();
        var look = new ParticleLook(renderer.SharedMaterial);
        if (renderer is LineRenderer line) AddRibbon(line, camera.Transform.Position, look);
        else if (renderer is ParticleSystem particles) AddParticles(particles, camera.Transform, look);
        return CollectionsMarshal.AsSpan(_corners);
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
            // No streak reaches back behind its birthplace.
            if (system.Stretch > 0) AddStreak(at, velocity * MathF.Min(system.Stretch, particle.StartLifetime - particle.RemainingLifetime), half, color, eye, look);
            else AddPicture(at, half, particle.Rotation, color, eye, right, up, look);
        }
    }

    private void AddPicture(Vector3 at, float half, float degrees, Color color, Vector3 eye, Vector3 right, Vector3 up, in ParticleLook look)
    {
        // A little nearer than it is, so that the ground does not slice it.
        var nearer = MathF.Min(0.5f, half * 0.8f / MathF.Max(Vector3.Distance(at, eye), 0.1f));
        (at, half) = (Vector3.Lerp(at, eye, nearer), half * (1 - nearer));
        var (sine, cosine) = MathF.SinCos(degrees * Vectors.RadiansPerDegree);
        Vector3 x = ((right * cosine) + (up * sine)) * half, y = ((up * cosine) - (right * sine)) * half;
        // However it is turned, its upper side faces the sky.
        var (low, high) = (look.Pack(color, y.Y < 0), look.Pack(color, y.Y >= 0));
        Add(new(at - x - y, look.At(0, 0), low, default), new(at - x + y, look.At(0, 1), high, default), new(at + x + y, look.At(1, 1), high, default), new(at + x - y, look.At(1, 0), low, default));
    }

    private void AddStreak(Vector3 at, Vector3 along, float half, Color color, Vector3 eye, in ParticleLook look)
    {
        var side = Vector3.Cross(along, eye - at);
        if (side.LengthSquared() < 1e-12f) return;
        side = Vector3.Normalize(side) * half;
        var (from, packed) = (at - along, look.Pack(color, true));
        Add(new(from - side, look.At(0, 0), packed, default), new(from + side, look.At(0, 1), packed, default), new(at + side, look.At(1, 1), packed, default), new(at - side, look.At(1, 0), packed, default));
    }

    private void AddRibbon(LineRenderer line, Vector3 eye, in ParticleLook look)
    {
        var points = CollectionsMarshal.AsSpan(line.Points);
        var count = points.Length + (line.IsClosed ? 1 : 0);
        if (points.Length < 2) return;
        StreamVertex left = default, right = default;
        for (var index = 0; index < count; index++)
        {
            var (at, before, after) = (Place(line, points, index), Place(line, points, index - 1), Place(line, points, index + 1));
            var share = index / (float)(count - 1);
            var side = Vector3.Cross(after - before, eye - at);
            var length = side.Length();
            side = length > 1e-6f ? side / length * (line.Width.Evaluate(share) * line.WidthFactor / 2) : Vector3.Zero;
            var packed = look.Pack(line.Colors.Evaluate(share), true);
            var (nextLeft, nextRight) = (new StreamVertex(at - side, look.At(share, 0), packed, default), new StreamVertex(at + side, look.At(share, 1), packed, default));
            if (index > 0) Add(left, nextLeft, nextRight, right);
            (left, right) = (nextLeft, nextRight);
        }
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
