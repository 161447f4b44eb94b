namespace Engine;

/// <summary>
/// Holds the one running sequence of an animation: starting it anew ends the old one where it is, and it is empty again after the
/// end. Kill it when its component is switched off. Its sequences are lent, and serve somebody else after their end: keep the slot, never
/// the sequence.
/// </summary>
public sealed class SequenceSlot
{
    public Sequence? Current { get; private set; }

    public bool IsPlaying => Current is { IsPlaying: true };

    public Sequence Restart()
    {
        Kill();
        return Current = Runtime.Current.Tweens.Lend(this);
    }

    /// <param name="complete">It first does all that was still ahead. What one of its calls begins here plays on.</param>
    public void Kill(bool complete = false) => Current?.Kill(complete);

    internal void Release(Sequence ended)
    {
        if (Current == ended) Current = null;
    }
}
