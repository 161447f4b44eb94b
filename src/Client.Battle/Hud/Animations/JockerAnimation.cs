/*
 * OnJockerEnable shows the badge and alternates its two icons until OnADWatched swaps it for the
 * reward. Both use one sequence slot, so starting the swap ends the endless loop.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The badge that offers a reward for a video, and the reward that takes its place.</summary>
public sealed class JockerAnimation : UiAnimation
{
    private static readonly Vector3 Punch = new(0.2f, 0.2f, 0);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _jockerLayout = null!;

    [Authored]
    private RectTransform _rewardLayout = null!;

    [Authored]
    private RectTransform _iconVideo = null!;

    [Authored]
    private RectTransform _iconGift = null!;

    [Authored]
    private CanvasGroup _jockerCanvasGroup = null!;

    [Authored]
    private CanvasGroup _rewardCanvasGroup = null!;

    public void OnJockerEnable()
    {
        // Undoes what an earlier swap left behind: a badge that is transparent, enlarged and
        // switched off.
        _jockerCanvasGroup.Alpha = 1;
        _jockerLayout.LocalScale = Vector3.One;
        _jockerLayout.AnchoredPosition = Vector2.Zero;
        _jockerCanvasGroup.SceneObject.Active = true;
        _rewardCanvasGroup.SceneObject.Active = false;
        // Each icon is punched for 0.1 and rests for 1, so a full round takes 2.2 seconds.
        Restart(_sequence)
            .Call(() => ShowIcon(true)).PunchScale(_iconGift, Punch, 0.1f, 5).Wait(1)
            .Call(() => ShowIcon(false)).PunchScale(_iconVideo, Punch, 0.1f, 5).Wait(1)
            .Loop();
    }

    public void OnADWatched()
    {
        // Made transparent before it is switched on, so that it does not flash up at full
        // strength.
        _rewardCanvasGroup.Alpha = 0;
        _rewardLayout.LocalScale = new Vector3(1.5f);
        _rewardCanvasGroup.SceneObject.Active = true;
        // The badge fades from 0.2 to 0.6 while the reward comes in from 0.3 to 0.5, so they
        // overlap. The badge is switched off only after its fade.
        Restart(_sequence)
            .PunchScale(_jockerLayout, Punch, 0.2f, 5)
            .Scale(_jockerLayout, 1.3f, 0.3f).With.Alpha(_jockerCanvasGroup, 0, 0.4f)
            .At(0.3f).Alpha(_rewardCanvasGroup, 1, 0.1f)
            .At(0.3f).Scale(_rewardLayout, 1, 0.2f).Ease(EaseKind.OutBack)
            .Call(() => _jockerCanvasGroup.SceneObject.Active = false);
    }

    private void ShowIcon(bool isGift)
    {
        _iconGift.SceneObject.Active = isGift;
        _iconVideo.SceneObject.Active = !isGift;
    }
}
