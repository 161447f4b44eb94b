using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>The root of the combat controls.</summary>
public sealed class PlayerControlMainWidget : Component
{
    [Authored]
    private MovementStickWidget _movementStickWidget = null!;

    /// <summary>What only fingers need; away while the mouse turns the camera.</summary>
    [Authored]
    private CanvasGroup[] _touchControls = [];

    public AbilityWidgetStyle AbilityStyle = new();
    public AbilityButtonWidget[] AbilityButtons = [];
    public AttackButtonWidget AttackWidget = null!;
    public Button? PauseButton;

    public Vector2 CameraControlDelta => CameraControlButton.InputDelta;

    public Vector2 MovementVectorNormalized => _movementStickWidget.InputVectorNormalized;

    protected override void OnCreated()
    {
        foreach (var button in AbilityButtons) button.SetSharedSettings(AbilityStyle);
    }

    protected override void OnUpdate()
    {
        var alpha = Runtime.Input.WantsMouseCaptured ? 0 : 1;
        foreach (var group in _touchControls) group.Alpha = alpha;
    }

    protected override void OnDestroyed()
    {
        foreach (var button in AbilityButtons) button.StopAnimations();
    }
}

/// <summary>Health as a bar and two numbers.</summary>
public sealed class PlayerHealthWidget : Component
{
    [Authored]
    private Image _healthBarFrontImage = null!;

    [Authored]
    private Text _healthBarText = null!;

    public void UpdateData(float currentHealth, float maxHealth)
    {
        _healthBarFrontImage.FillAmount = currentHealth / maxHealth;
        _healthBarText.Value = $"{currentHealth} / {maxHealth}";
    }
}
