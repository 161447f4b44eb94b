using System.Numerics;

namespace Engine;

/// <summary>
/// One stretch of a sequence. It reads its start value when play first reaches it. A plain value, so that building a sequence makes no
/// garbage: what differs from kind to kind is in its <see cref="Motion"/>.
/// </summary>
internal struct TweenStep()
{
    /// <summary>Null for a call or a wait.</summary>
    public Motion? Motion;

    public Callback Call;

    /// <summary>Its sequence stops when this is destroyed.</summary>
    public EngineObject? Target;

    /// <summary>How the motion reads and writes the target.</summary>
    public Delegate? Get, Set;

    public Vector4 From, To;

    /// <summary>How often a swing changes its way.</summary>
    public int Legs;

    /// <summary>A swing that does not fade until its end.</summary>
    public bool KeepsStrength;

    public float Start, Duration;
    public Ease Ease = Ease.Default;
    public bool HasBegun;

    /// <summary>The share of the way that was applied last; below 0 before the first time.</summary>
    public float Applied = -1;

    public readonly float End => Start + Duration;

    public void Apply(float share)
    {
        if (!HasBegun)
        {
            HasBegun = true;
            Motion!.Begin(ref this);
        }

        if (share == Applied) return;
        Applied = share;
        Motion!.Show(this, share);
    }
}
