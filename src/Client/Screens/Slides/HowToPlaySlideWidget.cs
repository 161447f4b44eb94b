using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>
/// A slide that brings its creature along on a way of its own, and sets off an animation. The slides of today show pictures alone.
/// </summary>
public sealed class HowToPlaySlideWidget : SlideWidget
{
    [Authored]
    private Animator? _animator;

    /// <summary>The trigger that sets it off.</summary>
    [Authored]
    private string _animatorParameter = "";

    /// <summary>Seconds until the creature sets off.</summary>
    [Authored]
    private float _startTime;

    /// <summary>Seconds on its way.</summary>
    [Authored]
    private float _duration = 1;

    [Authored]
    private Vector2 _startPos;

    [Authored]
    private Vector2 _endPos;

    public override void SwipeToSlide(bool isChangeTo, bool onDrag, int direction)
    {
        base.SwipeToSlide(isChangeTo, onDrag, direction);
        _animator?.SetTrigger(NameId.Of(_animatorParameter));
    }

    protected override void MoveTharn(TutorTharnAnimation tharn) => tharn.MoveTharn(_startTime, _duration, _startPos, _endPos);
}
