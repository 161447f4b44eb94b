/*
 * Shows one running sum of heals: Init starts it, AddHeal raises it, and OnUpdate lets it go after
 * a quiet spell. HealPopUps reads State to choose between adding to this widget and taking another
 * from the pool. The widget returns itself to that pool when its last animation completes.
 */
using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Counts up what a creature regains and floats away once nothing more comes.</summary>
public sealed class HealWidget : Component
{
    public enum WidgetState
    {
        /// <summary>
        /// Holds while the number still floats away too, so a heal in that time gets another
        /// widget.
        /// </summary>
        Inactive = 0,
        Activating = 1,
        Active = 2,
    }

    /// <summary>Heals that follow each other within so many seconds add up.</summary>
    private const float HealBatchTime = 0.2f;

    private readonly SequenceSlot _appearSequence = new();
    private readonly SequenceSlot _disappearSequence = new();

    [Authored]
    private Text _numbers = null!;

    [Authored]
    private RectTransform _rect = null!;

    private float _timer;
    private float _accHeal;
    private ComponentPool<HealWidget>? _pool;

    public WidgetState State { get; private set; }

    public void Init(float heal, ComponentPool<HealWidget> pool)
    {
        _pool = pool;
        _accHeal = 0;
        AddHeal(heal);
        PlayHealAppear();
    }

    /// <summary>
    /// Sets the wait back to zero: heals of 3 at 0 s and 4 at 0.15 s show +7, and the sum stays
    /// open until about 0.35 s.
    /// </summary>
    public void AddHeal(float heal)
    {
        _timer = 0;
        _accHeal += heal;
        _numbers.Write((int)MathF.Round(_accHeal), "+0");
    }

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("heal_enter");
        if (_timer < HealBatchTime) _timer += Clock.DeltaTime;
        else if (State == WidgetState.Active) PlayHealDisappear();
        AnrProfiler.Sample("heal_exit");
    }

    protected override void OnDestroyed()
    {
        _appearSequence.Kill();
        _disappearSequence.Kill();
    }

    private void PlayHealAppear()
    {
        State = WidgetState.Activating;
        _rect.AnchoredPosition = Vector2.Zero;
        _rect.LocalScale = Vector3.Zero;
        _numbers.Alpha = 0;
        _appearSequence.Restart()
            .Alpha(_numbers, 1, 0.1f).With.Y(_rect, 56, 0.2f).Ease(EaseKind.OutQuad).With.Scale(_rect, 1.1f, 0.2f).Ease(EaseKind.OutQuad)
            .OnComplete(this, static self => self.State = WidgetState.Active);
    }

    private void PlayHealDisappear()
    {
        // Set before the animation and not at its end, or OnUpdate would restart it each frame and
        // it would never complete.
        State = WidgetState.Inactive;
        _disappearSequence.Restart()
            .Y(_rect, 98, 0.9f).Ease(EaseKind.OutCubic).With.Scale(_rect, 1, 0.2f).Ease(EaseKind.InCubic)
            .At(0.3f).Alpha(_numbers, 0, 0.4f)
            .OnComplete(this, static self => self._pool?.Return(self));
    }
}
