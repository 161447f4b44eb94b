using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The black market's containers pop open while its guide rises from below.</summary>
public sealed class BlackMarketOpenAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    /// <summary>The guide.</summary>
    [Authored]
    private RectTransform _rectTutor = null!;

    [Authored]
    private float _startScale = 0.9f;

    private Vector2 _tutorPos;

    protected override void OnCreated() => _tutorPos = _rectTutor.AnchoredPosition;

    protected override void OnEnabled()
    {
        (_rect.LocalScale, _rectTutor.AnchoredPosition) = (new Vector3(_startScale), _tutorPos - new Vector2(0, 100));
        Restart(_sequence).Unscaled().Scale(_rect, 1, 0.3f).Ease(EaseKind.OutBack).With.Position(_rectTutor, _tutorPos, 0.3f);
    }
}
