using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The row of icons for what acts on the player's creature. Icons are pooled.</summary>
public sealed class StatusBar : IStatusBar
{
    private const int InitialCapacity = 10;
    private const float CriticalHeat = 0.85f;

    private readonly WeakSpotIndicatorWidget _weakSpot;
    private readonly ComponentPool<StatusEffectWidget> _pool;

    public StatusBar(HudWidget widget)
    {
        _weakSpot = widget.WeakSpotIndicatorWidget;
        _pool = new ComponentPool<StatusEffectWidget>(widget.BuffPrefab, InitialCapacity, true, widget.BuffPrefab.Transform.Parent).Fill();
    }

    public void UpdateWeakSpot(float heatNormalized)
    {
        if (heatNormalized > 0) _weakSpot.Heat.FillAmount = heatNormalized;
        _weakSpot.SetActivePlay(heatNormalized > 0, heatNormalized > CriticalHeat);
    }

    public IStatusEffect CreateStatusEffect(Sprite? sprite, StatusEffectStyle style)
    {
        var effect = _pool.Get();
        // New ones come last, also those that were used before.
        effect.Transform.SetAsLastSibling();
        effect.Open(sprite, style, _pool);
        return effect;
    }
}

/// <summary>One icon: what acts on the creature, and how much of it is left.</summary>
public sealed class StatusEffectWidget : UiAnimation, IStatusEffect
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private BaseStyleComponent[] _styles = [];

    public Image Icon = null!;
    public Image Progress = null!;

    private ComponentPool<StatusEffectWidget>? _pool;

    public void Update(float progressNormalized)
    {
        TakeNews(holds: true);
        Progress.FillAmount = progressNormalized;
    }

    public void SetStyle(int style)
    {
        foreach (var component in _styles) component.ApplyStyle(style);
    }

    /// <summary>Shrinks away and goes back to its pool.</summary>
    public void Dispose()
    {
        Restart(_sequence)
            .Fill(Progress, 0, 0.1f)
            .Scale(Transform, 1.1f, 0.2f).Scale(Transform, 0, 0.05f)
            .OnComplete(this, static self => self._pool?.Return(self));
        TakeNews(holds: false);
    }

    internal void Open(Sprite? sprite, StatusEffectStyle style, ComponentPool<StatusEffectWidget> pool)
    {
        _pool = pool;
        TakeNews(holds: true);
        Transform.LocalScale = Vector3.Zero;
        Icon.Sprite = sprite;
        Icon.Enabled = sprite is not null;
        SetStyle((int)style);
        Restart(_sequence).Scale(Transform, 1.1f, 0.2f).Scale(Transform, 1, 0.05f);
    }
}

/// <summary>Warns that a weak spot of the player's creature is hurt.</summary>
public sealed class WeakSpotIndicatorWidget : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    public Image Heat = null!;

    [Authored]
    private ColorStyleComponent _heatColor = null!;

    [Authored]
    private ColorStyleComponent _frameColor = null!;

    [Authored]
    private ColorStyleComponent _glowColor = null!;

    private bool _isActive;
    private bool _isWeak;

    public void SetActivePlay(bool active, bool weakened)
    {
        if (active != _isActive)
        {
            _isActive = active;
            SceneObject.Active = true;
            var sequence = Restart(_sequence).Scale(Transform, 1.1f, 0.2f).Scale(Transform, active ? 1 : 0, 0.05f);
            if (!active) sequence.Hide(SceneObject);
        }

        TakeNews(active);
        if (weakened == _isWeak) return;
        _isWeak = weakened;
        foreach (var color in (ReadOnlySpan<ColorStyleComponent>)[_heatColor, _frameColor, _glowColor])
            color.ApplyStyle(weakened ? 0 : 1);
    }

    protected override void OnCreated()
    {
        Transform.LocalScale = Vector3.Zero;
        SceneObject.Active = false;
    }
}
