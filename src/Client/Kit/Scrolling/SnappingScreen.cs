using Engine;

namespace Client.Kit;

/// <summary>One named stretch of a long list, made of panels: it knows which of them lies under a place of the scroll.</summary>
public abstract class SnappingScreen(IReadOnlyList<RectTransform> items, RectTransform? separator)
{
    private float _minBorder;
    private float _maxBorder;

    public IReadOnlyList<RectTransform> Items => items;

    public int ItemActive { get; private set; }

    /// <summary>Where a panel begins along the scroll.</summary>
    public abstract float GetValue(int index);

    public void SetActiveInterval(float min, float max) => (_minBorder, _maxBorder) = (min, max);

    public void SetSeparator(bool active)
    {
        if (separator is not null) separator.SceneObject.Active = active;
    }

    public RectTransform GetItem(int index) => items[index];

    public float GetMinBorder() => GetValue(0);

    public bool IsActive(float value) => _minBorder <= value && value < _maxBorder;

    public void UpdateActiveItem(float value)
    {
        for (var index = 0; index < items.Count; index++)
        {
            var end = index + 1 < items.Count ? GetValue(index + 1) : _maxBorder;
            if (GetValue(index) >= value || value >= end) continue;
            ItemActive = index;
            return;
        }
    }
}
