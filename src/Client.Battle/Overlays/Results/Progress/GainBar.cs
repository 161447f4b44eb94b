using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A bar that moves from where a player stood before a match to where they stand now; the difference has a colour.</summary>
public sealed class GainBar : UiAnimation
{
    private const float Delay = 4;
    private const float LeastSeenDelay = 0.6f;

    private readonly SequenceSlot _sequence = new();
    private double _startTime;
    private float _from;
    private float _to;

    [Authored]
    private Image _kept = null!;

    /// <summary>Lies under the other.</summary>
    [Authored]
    private Image _change = null!;

    /// <summary>Gained, lost.</summary>
    [Authored]
    private ColorStyleComponent _changeStyle = null!;

    [Authored]
    private SceneObject _fullFx = null!;

    /// <summary>Both are shares of the whole bar.</summary>
    public void Play(float oldValue, float newValue)
    {
        (_from, _to, _startTime) = (Math.Clamp(oldValue, 0, 1), Math.Clamp(newValue, 0, 1), Clock.UnscaledTime + Delay);
        if (IsActiveAndEnabled) OnEnabled();
    }

    /// <summary>The result may come long before its screen, and nobody should miss the movement.</summary>
    protected override void OnEnabled()
    {
        _kept.FillAmount = _change.FillAmount = _from;
        _changeStyle.ApplyStyle(_to < _from ? 1 : 0);
        _fullFx.Active = false;
        Restart(_sequence).Unscaled()
            .Wait(MathF.Max((float)(_startTime - Clock.UnscaledTime), LeastSeenDelay))
            .Fill(_to < _from ? _kept : _change, _to, 1.3f).Ease(EaseKind.OutQuart)
            .Call(() => _fullFx.Active = _to >= 1);
    }
}
