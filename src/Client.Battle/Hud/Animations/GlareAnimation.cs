/*
 * Plays one of two sequences whenever it is enabled, chosen by whether a badge is set. Without a
 * badge the sweep repeats after a pause or switches its object off; with one it runs once while
 * the badge swells and shrinks. Both move the glare from its start to the mirrored point, so
 * (-200, 0) ends at (200, 0).
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Sweeps a glare over what deserves a look: once over a badge that grows, else again and again.</summary>
public sealed class GlareAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _glare = null!;

    [Authored]
    private Image _glareImage = null!;

    [Authored]
    private Image _highlight = null!;

    [Authored]
    private RectTransform? _badge = null;

    [Authored]
    private Vector2 _startPosition = default;

    [Authored]
    private bool _disableAfter = false;

    [Authored]
    private float _delay = 0;

    [Authored]
    private float _delayAfter = 5;

    [Authored]
    private float _duration = 1;

    [Authored]
    private float _highlightIntensity = 0.5f;

    private float _alphaGlare;

    protected override void OnCreated()
    {
        _glare.SceneObject.Active = true;
        // Read once, before OnEnabled sets the alpha to 0; later the authored strength would be
        // lost.
        _alphaGlare = _glareImage.Alpha;
    }

    protected override void OnEnabled()
    {
        _glareImage.Alpha = _highlight.Alpha = 0;
        _glare.AnchoredPosition = _startPosition;
        var flash = Ease.Flash(2);
        var sequence = Restart(_sequence).Unscaled().Wait(_delay);
        if (_badge is null)
        {
            sequence
                .Alpha(_highlight, _highlightIntensity, 0.65f * _duration).Ease(flash)
                .With.Position(_glare, -_startPosition, _duration).With.Alpha(_glareImage, _alphaGlare, _duration).Ease(flash)
                .Call(() =>
                {
                    if (_disableAfter) SceneObject.Active = false;
                })
                .Wait(_delayAfter).Loop();
            return;
        }

        // With a duration of 1 and no delay, the badge grows until 0.15, holds, and shrinks from
        // 0.65 to 0.8, just as the sweep ends.
        sequence
            .Scale(_badge, 1.15f, 0.15f * _duration)
            .With.Alpha(_highlight, _highlightIntensity, 0.65f * _duration).Ease(flash)
            .With.Position(_glare, -_startPosition, 0.8f * _duration).With.Alpha(_glareImage, _alphaGlare, 0.8f * _duration).Ease(flash)
            .At(0.65f * _duration).Scale(_badge, 1, 0.15f * _duration);
    }
}
