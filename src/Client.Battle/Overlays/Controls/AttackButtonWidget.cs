using Engine;

namespace Client.Battle;

/// <summary>The button that fires while it is held. It glows while the creature looks through its scope.</summary>
public sealed class AttackButtonWidget : CombatButton
{
    private readonly SequenceSlot _activeSequence = new();

    [Authored]
    private Color _tintColorWhenShooting = Color.White;

    [Authored]
    private Color _tintColor = Color.White;

    [Authored]
    private Image _attackButtonImageIcon = null!;

    [Authored]
    private Image _blurRing = null!;

    [Authored]
    private Image _glow = null!;

    public float LoopDuration = 0.7f;

    public void StartGlow()
    {
        ShowRing(true);
        _blurRing.Transform.LocalScale = System.Numerics.Vector3.One;
        _blurRing.Alpha = 1;
        _glow.Alpha = 0;
        _activeSequence.Restart()
            .Alpha(_glow, 0.5f, LoopDuration).Ease(Ease.Flash(2))
            .With.Scale(_blurRing.Transform, 3, LoopDuration).Ease(EaseKind.OutQuad)
            .With.Alpha(_blurRing, 0, LoopDuration)
            .Wait(1 - LoopDuration)
            .Loop(int.MaxValue);
    }

    public void EndGlow()
    {
        _activeSequence.Kill();
        ShowRing(false);
    }

    protected override void OnLateUpdate() => _attackButtonImageIcon.Color = IsPressed ? _tintColorWhenShooting : _tintColor;

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndGlow();
    }

    private void ShowRing(bool show) => _blurRing.SceneObject.Active = _glow.SceneObject.Active = show;
}
