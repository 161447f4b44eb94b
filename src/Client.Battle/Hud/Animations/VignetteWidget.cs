using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Tints the edges of the screen for a moment, or until it is told otherwise.</summary>
public sealed class VignetteWidget : UiAnimation
{
    private const float RestingAlpha = 0.25f;
    private const float Fade = 0.2f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private CanvasGroup _canvas = null!;

    [Authored]
    private ColorStyleComponent[] _color = [];

    /// <param name="style">The colour.</param>
    /// <param name="opacity">The alpha at its strongest.</param>
    /// <param name="duration">Seconds of the whole effect.</param>
    /// <param name="continued">The colour stays at the end.</param>
    public void SetData(HUDGradientColor style, float opacity, float duration, bool continued)
    {
        var sequence = Restart(_sequence);
        JoinColors(sequence.Alpha(_canvas, opacity, Fade), style);
        sequence.Wait(Math.Max(duration - (2 * Fade), 0)).Alpha(_canvas, RestingAlpha, Fade);
        if (continued) return;
        // They start together, after the fade.
        sequence.Wait(Fade);
        JoinColors(sequence, HUDGradientColor.Default);
    }

    protected override void OnEnabled()
    {
        _canvas.Alpha = RestingAlpha;
        foreach (var color in _color) color.ApplyStyle((int)HUDGradientColor.Default);
    }

    private void JoinColors(Sequence sequence, HUDGradientColor style)
    {
        foreach (var color in _color) color.To(sequence.With, (int)style, Fade);
    }
}
