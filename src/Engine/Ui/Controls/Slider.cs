namespace Engine;

public enum SliderDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

/// <summary>A bar with a value: dragged by a person, or set by code as a progress bar.</summary>
public class Slider : Control, IDrag
{
    private float _value;

    public float Min;

    public float Max = 1;

    public bool WholeNumbers;

    public SliderDirection Direction;

    /// <summary>Grows with the value, within its parent.</summary>
    public RectTransform? Fill;

    /// <summary>Moves with the value, within its parent.</summary>
    public RectTransform? Handle;

    public AuthoredEvent<float> Changed = new();

    [Authored]
    public float Value
    {
        get => _value;
        set => Set(value, true);
    }

    /// <summary>From 0 to 1.</summary>
    public float NormalizedValue
    {
        get => Max > Min ? Math.Clamp((_value - Min) / (Max - Min), 0, 1) : 0;
        set => Value = float.Lerp(Min, Max, value);
    }

    public void SetValueWithoutNotify(float value) => Set(value, false);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _value = Fit(_value);
        Place();
    }

    private void Follow(PointerEvent pointer)
    {
        if (!IsInteractable || ((Handle ?? Fill)?.Parent as RectTransform ?? Rect) is not { } track) return;
        var axis = Direction is SliderDirection.LeftToRight or SliderDirection.RightToLeft ? 0 : 1;
        var size = track.Size[axis];
        if (size <= 0) return;
        var share = Math.Clamp((track.ScreenToLocal(pointer.Position)[axis] - track.Min[axis]) / size, 0, 1);
        NormalizedValue = Direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom ? 1 - share : share;
    }

    private float Fit(float value)
    {
        value = Max > Min ? Math.Clamp(value, Min, Max) : Min;
        return WholeNumbers ? MathF.Round(value) : value;
    }

    private void Set(float value, bool notifies)
    {
        // Before the other fields are there, the limits mean nothing.
        if (!IsActiveAndEnabled)
        {
            _value = value;
            return;
        }

        value = Fit(value);
        if (value == _value) return;
        _value = value;
        Place();
        if (notifies) Changed.Invoke(value);
    }

    private void Place()
    {
        var share = NormalizedValue;
        var axis = Direction is SliderDirection.LeftToRight or SliderDirection.RightToLeft ? 0 : 1;
        var isReversed = Direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom;
        if (Fill is not null)
        {
            var (min, max) = (Fill.AnchorMin, Fill.AnchorMax);
            (min[axis], max[axis]) = isReversed ? (1 - share, 1f) : (0f, share);
            (Fill.AnchorMin, Fill.AnchorMax) = (min, max);
        }

        if (Handle is null) return;
        var (low, high) = (Handle.AnchorMin, Handle.AnchorMax);
        low[axis] = high[axis] = isReversed ? 1 - share : share;
        (Handle.AnchorMin, Handle.AnchorMax) = (low, high);
    }
}
