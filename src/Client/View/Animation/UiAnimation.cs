using Engine;

namespace Client.View;

/// <summary>
/// Base of the small movements of the interface. Each operation restarts a slot and says what moves, in the order of play:
/// <code>
/// private readonly SequenceSlot _sequence = new();
///
/// public void Show() => Restart(_sequence).X(_rect, 0, 0.3f).With.Alpha(_group, 1, 0.1f).Ease(EaseKind.InOutQuad);
/// </code>
/// What it is still about to do when the object is switched off is done at once, so that a screen comes back as if nothing had covered it.
/// Whoever shows something that lasts for a while also needs <see cref="TakeNews"/>.
/// </summary>
public abstract class UiAnimation : Component
{
    /// <summary>Movements of which each begins the next. One that goes on for ever is left there.</summary>
    private const int LongestChain = 8;

    private readonly List<SequenceSlot> _slots = new(4);

    /// <summary>Switched off since the last news.</summary>
    private bool _isOutdated;

    /// <summary>Ends what plays in the slot, without going to its end, and begins anew. The slot empties itself at the end.</summary>
    protected Sequence Restart(SequenceSlot slot)
    {
        if (!_slots.Contains(slot)) _slots.Add(slot);
        return slot.Restart();
    }

    /// <summary>
    /// Call it with each word of whether something still holds, after the movement for it. What ended behind a cover is not seen to end.
    /// </summary>
    protected void TakeNews(bool holds)
    {
        if (!holds && _isOutdated) FinishAll();
        _isOutdated = false;
    }

    /// <summary>The object was switched off or ends.</summary>
    protected virtual void OnHidden() => FinishAll();

    /// <summary>Does all that is still ahead, also what begins with it, in whatever slot.</summary>
    protected void FinishAll()
    {
        for (var link = 0; link < LongestChain; link++) KillAll(complete: true);
        KillAll();
    }

    /// <summary>Ends everything where it is.</summary>
    protected void KillAll() => KillAll(complete: false);

    protected override void OnDisabled()
    {
        _isOutdated = true;
        OnHidden();
    }

    private void KillAll(bool complete)
    {
        // By index: a call may begin something in a slot of its own.
        for (var index = 0; index < _slots.Count; index++) _slots[index].Kill(complete);
    }
}
