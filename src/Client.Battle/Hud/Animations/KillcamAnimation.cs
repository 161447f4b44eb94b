/*
 * Enabling it resets all groups to hidden and deaf to input. OnDeath then runs the two lines of
 * text across the screen, OnKillCam brings in the spectator's view, bar and buttons one after the
 * other, and OnKillcamTimer fades that view out. Each of the three has its own slot, so starting
 * one does not stop another.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Says who killed the player and then leads over to the view of the others. Real time counts, not the game's.</summary>
public sealed class KillcamAnimation : UiAnimation
{
    private const float Fade = 0.2f;

    private readonly SequenceSlot _sequenceDeath = new();
    private readonly SequenceSlot _sequenceKillcam = new();
    private readonly SequenceSlot _sequenceForceQuit = new();
    private readonly Vector2 _killedByTextStartPos = new(-700, 0);

    /// <summary>
    /// All times in OnDeath are fractions of this. The closing rush comes after it, so 2 gives 2.2
    /// seconds in all.
    /// </summary>
    [Authored]
    private float _timerDeath = 2;

    [Authored]
    private Text _killedByText = null!;

    [Authored]
    private Text _killerText = null!;

    [Authored]
    private CanvasGroup _death = null!;

    [Authored]
    private CanvasGroup _spectator = null!;

    [Authored]
    private CanvasGroup _infoUpBar = null!;

    [Authored]
    private RectTransform _buttons = null!;

    [Authored]
    private Button _button1 = null!;

    [Authored]
    private Button _button2 = null!;

    public void OnDeath()
    {
        var (killedBy, killer, whole) = (_killedByText.Rect!, _killerText.Rect!, _timerDeath);
        killedBy.AnchoredPosition = _killedByTextStartPos;
        killer.AnchoredPosition = _killedByTextStartPos - new Vector2(0, 90);
        killedBy.LocalScale = killer.LocalScale = Vector3.One;
        // With 2 seconds, the texts rush in from 0.2, reach the middle by 0.4 and 0.5, then drift
        // slowly until about 2. From 2 to 2.2 they grow, fly out to the right and fade.
        Restart(_sequenceDeath).Unscaled()
            .Alpha(_death, 1, 0.2f * whole)
            .At(0.1f * whole).X(killedBy, -50, 0.1f * whole).Ease(EaseKind.OutQuad)
            .At(0.1f * whole).X(killer, -70, 0.15f * whole).Ease(EaseKind.OutQuad)
            .At(0.25f * whole).X(killedBy, 50, 0.7f * whole).Ease(EaseKind.InOutSine)
            .At(0.25f * whole).X(killer, 30, 0.75f * whole).Ease(EaseKind.InOutSine)
            .At(whole).Scale(killedBy, 3, 0.1f * whole).Ease(EaseKind.InQuint)
            .With.Scale(killer, 3, 0.1f * whole).Ease(EaseKind.InQuint)
            .With.X(killedBy, 700, 0.1f * whole).Ease(EaseKind.InQuad)
            .With.X(killer, 700, 0.1f * whole).Ease(EaseKind.InQuad)
            .With.Alpha(_death, 0, 0.1f * whole)
            .Call(() => _death.SceneObject.Active = false);
    }

    public void OnKillCam() => Restart(_sequenceKillcam)
        .Alpha(_spectator, 1, Fade)
        .Call(() =>
        {
            _spectator.SceneObject.Active = true;
            // A group takes input only after its own fade, so nobody can press what is still
            // coming in.
            _spectator.Interactable = true;
        })
        .Alpha(_infoUpBar, 1, Fade)
        .Call(() => _infoUpBar.Interactable = true)
        .Scale(_buttons, 1, 0.25f).Ease(EaseKind.OutBack)
        .Call(() => _button1.Interactable = true);

    public void OnKillcamTimer() =>
        Restart(_sequenceForceQuit).Alpha(_spectator, 0, Fade).Call(() => _spectator.SceneObject.Active = false);

    protected override void OnEnabled()
    {
        _death.Alpha = _spectator.Alpha = _infoUpBar.Alpha = 0;
        _spectator.Interactable = _infoUpBar.Interactable = _button1.Interactable = _button2.Interactable = false;
        // Switched on again here, because the end of OnDeath switches it off.
        _death.SceneObject.Active = true;
        _spectator.SceneObject.Active = false;
        // The buttons start from nothing, which is what OnKillCam scales up to 1.
        _buttons.LocalScale = Vector3.Zero;
    }
}
