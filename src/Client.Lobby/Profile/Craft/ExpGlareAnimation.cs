using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A light runs over a bar of experience while it fills.</summary>
public sealed class ExpGlareAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _glare = null!;

    [Authored]
    private Slider _exp = null!;

    /// <summary>How far to either side it runs.</summary>
    [Authored]
    private float _way = 310;

    public void Play(float from, float to)
    {
        _glare.SceneObject.Active = true;
        (_glare.Rect!.AnchoredPosition, _glare.Color, _exp.Value) = (new Vector2(-_way, 0), new Color(1, 1, 1, 0), from);
        Restart(_sequence).Wait(0.3f)
            .X(_glare.Rect, _way, 1).With.Alpha(_glare, 1, 0.3f).With.Value(_exp, to, 1).Ease(EaseKind.InOutQuint)
            .At(0.7f).Alpha(_glare, 0, 0.3f).Hide(_glare.SceneObject);
    }
}
