using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A ring that leaves its place again and again.</summary>
public sealed class RingWidgetAnimation : UiAnimation
{
    private readonly SequenceSlot _rindSequence = new();

    [Authored]
    private Image _ring = null!;

    /// <summary>One wave of a second, repeated; also for others with such a ring.</summary>
    public static Sequence Pulse(Sequence sequence, Image ring) => sequence
        .Alpha(ring, 0.5f, 0.3f).With.Scale(ring.Transform, 2, 1)
        .At(0.7f).Alpha(ring, 0, 0.3f)
        .Loop(int.MaxValue);

    protected override void OnEnabled()
    {
        _ring.Alpha = 0;
        _ring.Transform.LocalScale = Vector3.One;
        Pulse(Restart(_rindSequence), _ring);
    }
}
