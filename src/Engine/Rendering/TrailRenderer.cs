using System.Numerics;

namespace Engine;

/// <summary>A ribbon that its object leaves behind and that fades from its end. It grows only while somebody can see it.</summary>
public sealed class TrailRenderer : LineRenderer
{
    /// <summary>A frame leaves one point at most.</summary>
    private const int FramesInASecond = 250;

    private readonly List<double> _times = [];

    /// <summary>Seconds that a point stays.</summary>
    public float Lifetime = 1;

    public bool IsEmitting = true;

    public float LeastDistance = 0.1f;

    public void Clear()
    {
        Points.Clear();
        _times.Clear();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _times.EnsureCapacity(Points.EnsureCapacity((int)(Lifetime * FramesInASecond) + 2));
    }

    protected override void OnEnabled() => Clear();

    protected override void OnLateUpdate()
    {
        if (!Runtime.IsDrawn) return;
        var dead = 0;
        while (dead < _times.Count && _times[dead] + Lifetime < Clock.Time) dead++;
        _times.RemoveRange(0, dead);
        Points.RemoveRange(0, dead);
        if (!IsEmitting) return;
        var position = Transform.Position;
        if (Points.Count > 0 && Vector3.Distance(Points[^1], position) < LeastDistance) return;
        Points.Add(position);
        _times.Add(Clock.Time);
    }
}
