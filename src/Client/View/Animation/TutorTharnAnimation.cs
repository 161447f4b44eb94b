using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>A creature's picture that glides to its place on a slide.</summary>
public sealed class TutorTharnAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _tharn = null!;

    [Authored]
    private float _startTime;

    [Authored]
    private float _duration = 1;

    [Authored]
    private Vector2 _startPos;

    [Authored]
    private Vector2 _endPos;

    /// <summary>As authored.</summary>
    public void MoveTharn() => MoveTharn(_startTime, _duration, _startPos, _endPos);

    /// <param name="startTime">Seconds until it sets off.</param>
    /// <param name="duration">Seconds on its way.</param>
    public void MoveTharn(float startTime, float duration, Vector2 startPos, Vector2 endPos)
    {
        _tharn.AnchoredPosition = startPos;
        Restart(_sequence).Wait(startTime).X(_tharn, endPos.X, duration).With.Y(_tharn, endPos.Y, duration);
    }
}
