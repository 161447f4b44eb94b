using System.Numerics;

namespace Engine;

/// <summary>Shows the particle system on the same object as a part of the canvas.</summary>
public sealed class UiParticles : MeshGraphic
{
    private ParticleSystem? _system;

    protected override void OnEnabled()
    {
        _system = GetComponent<ParticleSystem>();
        // The canvas draws it, not the world's renderer.
        if (_system is not null) _system.IsDrawnByCanvas = true;
    }

    protected override void OnLateUpdate() => MarkForBuild();

    protected override void Build(List<UiVertex> vertices, List<int> triangles)
    {
        if (_system is null) return;
        foreach (ref readonly var particle in _system.Particles)
        {
            var color = _system.ColorOf(particle) * Color;
            var (sine, cosine) = MathF.SinCos(particle.Rotation * Vectors.RadiansPerDegree);
            var half = _system.SizeOf(particle) / 2;
            var place = _system.UsesWorldSpace ? Transform.InverseTransformPoint(particle.Position) : particle.Position;
            var (right, up) = (new Vector3(cosine, sine, 0) * half, new Vector3(-sine, cosine, 0) * half);
            var first = vertices.Count;
            vertices.Add(new UiVertex(place - right - up, color, new Vector4(0, 0, 0, 0)));
            vertices.Add(new UiVertex(place - right + up, color, new Vector4(0, 1, 0, 0)));
            vertices.Add(new UiVertex(place + right + up, color, new Vector4(1, 1, 0, 0)));
            vertices.Add(new UiVertex(place + right - up, color, new Vector4(1, 0, 0, 0)));
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
    }
}
