using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>An area that tells how fast it is dragged sideways.</summary>
public sealed class SwipeWidget : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Pixels a second.</summary>
    private const float FullSpeed = 3000;

    /// <summary>Hears the taps that are no drag.</summary>
    public Button? Button;

    /// <summary>Of the last move, from -1 to 1; to the left is positive.</summary>
    public float Speed { get; private set; }

    public bool DraggingEnd { get; private set; } = true;

    public UIMessage OnDragging { get; } = new();

    /// <summary>From the first move until the finger is up, also while it rests.</summary>
    public bool IsHeld { get; private set; }

    public void OnBeginDrag(PointerEvent pointer)
    {
        IsHeld = true;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        var seconds = Runtime.Clock.UnscaledDeltaTime;
        (DraggingEnd, Speed) = (false, seconds > 0 ? Math.Clamp(-pointer.Delta.X / seconds / FullSpeed, -1, 1) : 0);
        OnDragging.Set();
    }

    public void OnEndDrag(PointerEvent pointer) => OnDisabled();

    public void Stop() => (DraggingEnd, Speed) = (true, 0);

    protected override void OnDisabled()
    {
        IsHeld = false;
        Stop();
    }
}
