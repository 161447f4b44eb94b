using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Times that all ability buttons have in common, in seconds.</summary>
public sealed class AbilityWidgetStyle
{
    public float GlareDuration = 0.4f;
    public float LoopDuration = 0.7f;
}

/// <summary>One of the creature's abilities: ready, running, or on its way back.</summary>
public sealed class AbilityButtonWidget : Component
{
    private const float TapTime = 0.1f;

    private readonly SequenceSlot _glareSequence = new();
    private readonly SequenceSlot _activeSequence = new();
    private readonly SequenceSlot _tapSequence = new();
    private AbilityWidgetStyle _sharedSettings = new();

    [Authored]
    private Image _blurRing = null!;

    [Authored]
    private SceneObject _glare = null!;

    /// <summary>One state for each <see cref="AbilityButtonStyle"/>.</summary>
    [Authored]
    private StateStyleComponent _styles = null!;

    /// <summary>What gives way under the finger.</summary>
    [Authored]
    private RectTransform _buttonRect = null!;

    [Authored]
    private float _scaleFactor = 0.96f;

    [Authored]
    private ColorStyleComponent _rarityColor = null!;

    /// <summary>Whole seconds until it is ready.</summary>
    [Authored]
    private Text? _secondsLeft = null;

    public CombatButton Button = null!;
    public Image AbilityCooldownFill = null!;
    public Image AbilityIcon = null!;

    [NotAuthored]
    public bool CanPressButton;

    public void SetSharedSettings(AbilityWidgetStyle sharedSettings) => _sharedSettings = sharedSettings;

    public void SetRarity(int rarity) => _rarityColor.ApplyStyle(rarity);

    public void SetStyle(AbilityButtonStyle buttonStyle) => _styles.ApplyStyle((int)buttonStyle);

    /// <param name="seconds">0 for none.</param>
    public void SetSecondsLeft(int seconds) => _secondsLeft?.Write(Math.Max(seconds, 0), "#");

    public void GlarePlay()
    {
        _glare.Active = true;
        // It may be interrupted half way.
        Button.Transform.LocalScale = Vector3.One;
        _glareSequence.Restart().Scale(Button.Transform, 1.1f, _sharedSettings.GlareDuration).Ease(Ease.Flash(2));
    }

    public void StartGlow()
    {
        _blurRing.SceneObject.Active = true;
        _blurRing.Transform.LocalScale = Vector3.One;
        _blurRing.Alpha = 1;
        _activeSequence.Restart()
            .Scale(_blurRing.Transform, 2, _sharedSettings.LoopDuration).Ease(EaseKind.OutQuad)
            .With.Alpha(_blurRing, 0, _sharedSettings.LoopDuration)
            .Wait(0.85f)
            .Loop();
    }

    public void EndGlow()
    {
        _activeSequence.Kill();
        _blurRing.SceneObject.Active = false;
    }

    /// <summary>Ends all movement, as the controls do when they go.</summary>
    public void StopAnimations()
    {
        _activeSequence.Kill();
        _glareSequence.Kill();
    }

    protected override void OnUpdate()
    {
        if (CanPressButton && Button.TouchDown) _tapSequence.Restart().Scale(_buttonRect, _scaleFactor, TapTime);
        else if (Button.TouchUp) _tapSequence.Restart().Scale(_buttonRect, 1, TapTime);
    }

    protected override void OnDestroyed() => StopAnimations();
}
