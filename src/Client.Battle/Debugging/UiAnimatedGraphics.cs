using Engine;

namespace Client.Battle;

/// <summary>A live chart with its least and its greatest value written beside it.</summary>
public sealed class UiAnimatedGraphics : Component
{
    public UIAnimatedGraphicsLine Line = null!;
    public Text MaxValue = null!;
    public Text MinValue = null!;

    private CacheValue<float> _maxValue;
    private CacheValue<float> _minValue;

    public void AddValue(float value) => Line.AddValue(value);

    protected override void OnUpdate()
    {
        if (_maxValue.SetValue(Line.Max)) MaxValue.Value = $"{Line.Max:0.#}";
        if (_minValue.SetValue(Line.Min)) MinValue.Value = $"{Line.Min:0.#}";
    }
}
