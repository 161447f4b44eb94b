/*
 * Three scopes, each with a sequence to open and one to close. The sniper's and the artillery's
 * share a base that remembers where their two side frames rest, shakes them on a hit and flashes
 * the layout as a warning; the little one stands alone. Opening kills a closing that still plays,
 * because its last step switches the scope off. Init must have stored the rest places before
 * frames are shaken or put back.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>What the frames of a scope share: they shake when a shot hits, and the whole flashes before it closes.</summary>
public abstract class ScopeAnimation : UiAnimation
{
    /// <summary>
    /// Separate slots, so a hit during the warning does not stop the flashing.
    /// </summary>
    private readonly SequenceSlot _sequenceShake = new();
    private readonly SequenceSlot _sequenceDurationWarning = new();

    [Authored]
    private protected RectTransform _leftSideRect = null!;

    [Authored]
    private protected RectTransform _rightSideRect = null!;

    [Authored]
    private protected CanvasGroup _layout = null!;

    private Quaternion _leftSideRotation = Quaternion.Identity;
    private Quaternion _rightSideRotation = Quaternion.Identity;

    /// <summary>
    /// Zero until Init has run. The sniper's opening moves its frame here.
    /// </summary>
    private protected Vector2 LeftSidePos { get; private set; }

    private protected Vector2 RightSidePos { get; private set; }

    /// <summary>What is switched on and off with the scope.</summary>
    public SceneObject Whole => _layout.Transform.Parent!.SceneObject;

    /// <summary>Remembers where the frames rest.</summary>
    public virtual void Init()
    {
        (LeftSidePos, RightSidePos) = (_leftSideRect.AnchoredPosition, _rightSideRect.AnchoredPosition);
        (_leftSideRotation, _rightSideRotation) = (_leftSideRect.LocalRotation, _rightSideRect.LocalRotation);
    }

    public void HitFeedback()
    {
        // A hit during a shake would otherwise start from a displaced frame, and the frames would
        // creep away with each further hit.
        RestoreFrames();
        var turn = new Vector3(15, 15, 0);
        // The pushes are mirrored, 10 for the left frame and -10 for the right, while both turn
        // the same way.
        Restart(_sequenceShake)
            .PunchPosition(_leftSideRect, new Vector3(10, 0, 0), 1, 10, 0).With.PunchRotation(_leftSideRect, turn, 1, 15, 0)
            .With.PunchPosition(_rightSideRect, new Vector3(-10, 0, 0), 1, 10, 0).With.PunchRotation(_rightSideRect, turn, 1, 15, 0);
    }

    public void AbilityEndWarning() => Restart(_sequenceDurationWarning).Alpha(_layout, 0.1f, 2).Ease(Ease.Flash(16));

    protected override void OnHidden()
    {
        base.OnHidden();
        // Hiding can cut a shake short, so the frames are put back for the next showing.
        RestoreFrames();
    }

    /// <summary>
    /// Closing calls this first, since the warning and the closing both drive the layout's alpha.
    /// </summary>
    private protected void StopWarning() => _sequenceDurationWarning.Kill();

    private void RestoreFrames()
    {
        (_leftSideRect.AnchoredPosition, _rightSideRect.AnchoredPosition) = (LeftSidePos, RightSidePos);
        (_leftSideRect.LocalRotation, _rightSideRect.LocalRotation) = (_leftSideRotation, _rightSideRotation);
    }
}

/// <summary>Opens and closes the sniper's scope.</summary>
public sealed class SniperCrosshairAnimation : ScopeAnimation
{
    private const float PointerTurn = 15;

    private readonly SequenceSlot _sequenceActivate = new();
    private readonly SequenceSlot _sequenceDeactivate = new();

    [Authored]
    private Image _vignette = null!;

    [Authored]
    private RectTransform _zoomPointers13 = null!;

    [Authored]
    private RectTransform _zoomPointers24 = null!;

    public void Activate()
    {
        // It starts with the next frame, and only what is shown can play.
        Whole.Active = true;
        // Fold only runs once the sequence does, so without this the old picture could show for a
        // moment.
        _layout.Alpha = _vignette.Alpha = 0;
        // Its last step hides the whole scope, even in the middle of a new opening.
        _sequenceDeactivate.Kill();
        // The frames unfold and glide to their rest places in 0.2 seconds, then the pointers turn
        // upright in 0.1. The left frame ends with a Y scale of -1, so it stands flipped.
        Restart(_sequenceActivate)
            .Call(this, static self => self.Fold())
            .Scale(_leftSideRect, new Vector3(1, -1, 1), 0.2f).With.Scale(_rightSideRect, 1, 0.2f).With.Alpha(_layout, 1, 0.1f)
            .With.Position(_leftSideRect, LeftSidePos, 0.2f).With.Position(_rightSideRect, RightSidePos, 0.2f)
            .With.Scale(_zoomPointers13, 1, 0.2f).With.Scale(_zoomPointers24, 1, 0.2f).With.Alpha(_vignette, 0.5f, 0.2f)
            .RotateLocal(_zoomPointers13, Vector3.Zero, 0.1f).With.RotateLocal(_zoomPointers24, Vector3.Zero, 0.1f);
    }

    /// <summary>An opening that still plays goes on, but the end of this one counts.</summary>
    public void Deactivate()
    {
        StopWarning();
        // Roughly the opening backwards: the pointers turn away, then all shrinks to the middle.
        // Hiding comes last, or nothing of it would be seen.
        Restart(_sequenceDeactivate)
            .RotateLocal(_zoomPointers13, new Vector3(0, 0, -14), 0.1f).With.RotateLocal(_zoomPointers24, new Vector3(0, 0, 14), 0.1f)
            .Scale(_leftSideRect, 0, 0.05f).With.Scale(_rightSideRect, 0, 0.05f).With.Alpha(_layout, 0, 0.05f)
            .With.Position(_leftSideRect, Vector2.Zero, 0.1f).With.Position(_rightSideRect, Vector2.Zero, 0.1f)
            .With.Scale(_zoomPointers13, 0, 0.1f).With.Scale(_zoomPointers24, 0, 0.1f).With.Alpha(_vignette, 0, 0.1f)
            .Hide(Whole);
    }

    /// <summary>Everything as it is when the scope begins to open.</summary>
    private void Fold()
    {
        _zoomPointers13.LocalScale = _zoomPointers24.LocalScale = Vector3.Zero;
        _leftSideRect.LocalScale = _rightSideRect.LocalScale = Vector3.Zero;
        // The two pairs start turned 15 degrees in opposite directions, and the opening turns both
        // to zero.
        _zoomPointers13.LocalRotation = Rotations.FromEuler(0, 0, -PointerTurn);
        _zoomPointers24.LocalRotation = Rotations.FromEuler(0, 0, PointerTurn);
        _leftSideRect.AnchoredPosition = new Vector2(-220, 290);
        _rightSideRect.AnchoredPosition = new Vector2(220, 290);
        _layout.Alpha = _vignette.Alpha = 0;
    }
}

/// <summary>Opens and closes the view from above.</summary>
public sealed class ArtilleryCrosshairAnimation : ScopeAnimation
{
    private readonly SequenceSlot _sequenceActivate = new();
    private readonly SequenceSlot _sequenceDeactivate = new();

    [Authored]
    private SceneObject _enemyMarkers = null!;

    [Authored]
    private CanvasGroup _markersLeft = null!;

    [Authored]
    private CanvasGroup _markersRight = null!;

    [Authored]
    private RectTransform _markersLeftRect = null!;

    [Authored]
    private RectTransform _markersRightRect = null!;

    public void Activate()
    {
        // A closing that still plays would switch it off again.
        _sequenceDeactivate.Kill();
        // Takes the rest places anew at each opening, so this scope needs no separate call
        // beforehand.
        Init();
        // Runs at once and switches the whole on, which must happen before the sequence starts.
        Fold();
        // The layout unfolds in 0.2 seconds, then the side markers slide 40 inwards, from 620 to
        // 580, in 0.15. The enemy markers appear last, at 0.35.
        Restart(_sequenceActivate)
            .Scale(_layout.Transform, 1, 0.2f).With.Alpha(_layout, 1, 0.1f)
            .Alpha(_markersLeft, 1, 0.1f).With.Alpha(_markersRight, 1, 0.1f)
            .With.Scale(_markersLeftRect, 1, 0.15f).With.Scale(_markersRightRect, 1, 0.15f)
            .With.X(_markersLeftRect, -580, 0.15f).With.X(_markersRightRect, 580, 0.15f)
            .Show(_enemyMarkers);
    }

    public void Deactivate()
    {
        StopWarning();
        // The enemy markers go at once, then the layout folds flat in 0.05 seconds before the
        // whole is switched off.
        Restart(_sequenceDeactivate)
            .Hide(_enemyMarkers)
            .Scale(_layout.Transform, new Vector3(1, 0, 1), 0.05f).With.Alpha(_layout, 0, 0.05f)
            .Hide(Whole);
    }

    /// <summary>Everything as it is when the view begins to open.</summary>
    private void Fold()
    {
        Whole.Active = true;
        _layout.Alpha = _markersLeft.Alpha = _markersRight.Alpha = 0;
        // A height of zero makes it a flat line that the opening unfolds.
        _layout.Transform.LocalScale = new Vector3(1, 0, 1);
        _markersLeftRect.LocalScale = _markersRightRect.LocalScale = new Vector3(0.9f, 0.9f, 1);
        _markersLeftRect.AnchoredPosition = new Vector2(-620, 0);
        _markersRightRect.AnchoredPosition = new Vector2(620, 0);
    }
}

/// <summary>Opens and closes a small scope whose marks appear one above the other.</summary>
public sealed class LittleSniperAnimation : UiAnimation
{
    /// <summary>
    /// How far below its final place each mark starts.
    /// </summary>
    private const float Rise = 32;
    private const float Spacing = 34;

    private readonly SequenceSlot _sequenceActivate = new();
    private readonly SequenceSlot _sequenceRisk = new();
    private readonly SequenceSlot _sequenceDeactivate = new();

    [Authored]
    private Image[] _risk = [];

    [Authored]
    private CanvasGroup _layout = null!;

    public void Init()
    {
        // Makes everything transparent but switches nothing off. Activate repeats it, so every
        // opening starts empty.
        _layout.Alpha = 0;
        foreach (var risk in _risk) risk.Alpha = 0;
    }

    public void Activate()
    {
        Init();
        _sequenceDeactivate.Kill();
        // The marks are started from within the sequence, after their parent is shown. They have
        // their own slot and run beside the layout's fade.
        Restart(_sequenceActivate)
            .Show(_layout.Transform.Parent!.SceneObject).Call(this, static self => self.PlayRisks())
            .Alpha(_layout, 1, 0.2f);
    }

    public void Deactivate()
    {
        // Stops the opening and the marks too, as either could raise an alpha again during the
        // fade.
        KillAll();
        Restart(_sequenceDeactivate).Alpha(_layout, 0, 0.1f).Hide(_layout.Transform.Parent!.SceneObject);
    }

    private void PlayRisks()
    {
        var sequence = Restart(_sequenceRisk);
        for (var index = 0; index < _risk.Length; index++)
        {
            // Marks are stacked downwards and get fainter: the first ends at 68 with alpha 0.25,
            // the second at 34 with 0.2, the third at 0 with 0.15.
            var (risk, top) = (_risk[index], 68 - (Spacing * index));
            risk.Rect!.AnchoredPosition = new Vector2(0, top - Rise);
            // Each mark rises for 0.1 and pauses for 0.02, so the next one starts 0.12 seconds
            // after it.
            sequence.Y(risk.Rect, top, 0.1f).With.Alpha(risk, 0.25f - (0.05f * index), 0.1f).Wait(0.02f);
        }
    }
}
