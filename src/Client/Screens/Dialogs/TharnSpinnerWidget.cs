using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>What was pressed shows at once that it waits. Only a long wait darkens the screen, under a wheel that turns.</summary>
public sealed class TharnSpinnerWidget : UiAnimation
{
    private const float Patience = 3;
    private const float FadeTime = 1;

    private readonly SequenceSlot _turn = new();
    private readonly SequenceSlot _fade = new();

    [Authored]
    private RectTransform _wheel = null!;

    /// <summary>Comes with the veil, which has a <see cref="TharnSpinnerAnimation"/> of its own.</summary>
    [Authored]
    private CanvasGroup _picture = null!;

    /// <summary>Lies over the button.</summary>
    [Authored]
    private RectTransform _pressed = null!;

    private RectTransform? _button;

    /// <param name="button">Null for what nobody has pressed.</param>
    public void ShowPressed(RectTransform? button)
    {
        _button = button;
        OnUpdate();
    }

    protected override void OnEnabled()
    {
        Restart(_turn).Unscaled().RotateBy(_wheel, new Vector3(0, 0, -360), 0.9f).Ease(EaseKind.Linear).Loop();
        _picture.Alpha = 0;
        Restart(_fade).Unscaled().Wait(Patience).Alpha(_picture, 1, FadeTime);
    }

    /// <summary>It still moves from the press.</summary>
    protected override void OnUpdate()
    {
        _pressed.SceneObject.Active = _button.IsAlive() && _button.SceneObject.ActiveInHierarchy;
        if (!_pressed.SceneObject.Active) return;
        (_pressed.Pivot, _pressed.Size, _pressed.Position) = (_button!.Pivot, _button.Size, _button.Position);
        _pressed.LocalScale = _button.WorldScale / Transform.WorldScale;
    }
}
