using Engine;

namespace Client.Analytics;

/// <summary>Tells, when its slider goes, where the player has left it.</summary>
public sealed class UiAnalyticsSlider : Component
{
    private const float Tolerance = 0.01f;

    private float _value;

    private Slider Slider => field ??= GetComponent<Slider>()!;

    protected override void OnEnabled() => _value = Slider.Value;

    protected override void OnDisabled()
    {
        if (MathF.Abs(Slider.Value - _value) > Tolerance) UiAnalyticsService.Slider(Name, "slider", Slider.Value);
    }
}
