using Engine;

namespace Client.View;

/// <summary>
/// Base of the small movements of the interface. Each operation restarts a slot and says what moves, in the order of play:
/// <code>
/// private readonly SequenceSlot _sequence = new();
///
/// public void Show() => Restart(_sequence).X(_rect, 0, 0.3f).With.Alpha(_group, 1, 0.1f).Ease(EaseKind.InOutQuad);
/// </code>
/// What still moves when the object is switched off stops where it is.
/// </summary>
public abstract class UiAnimation : Component
{
    private readonly List<SequenceSlot> _slots = new(4);

    /// <summary>Ends what plays in the slot, without going to its end, and begins anew. The slot empties itself at the end.</summary>
    protected Sequence Restart(SequenceSlot slot)
    {
        if (!_slots.Contains(slot)) _slots.Add(slot);
        return slot.Restart();
    }

    /// <summary>The object was switched off or ends.</summary>
    protected virtual void OnHidden() => KillAll();

    protected void KillAll(bool complete = false)
    {
        foreach (var slot in _slots) slot.Kill(complete);
    }

    protected override void OnDisabled() => OnHidden();
}
