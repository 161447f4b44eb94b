using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The row of the team's slots slides into the lobby and spreads to its width. It ends where its template has it.</summary>
public sealed class LobbyTeamslotsAnimation : UiAnimation
{
    private const float Time = 0.3f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _content = null!;

    [Authored]
    private RectTransform _layoutContainer = null!;

    [Authored]
    private RectTransform _layout = null!;

    /// <summary>So far each of the first two slides.</summary>
    [Authored]
    private float _way = 224;

    [Authored]
    private Vector2 _growth = new(484, 3);

    private float _contentX;
    private float _containerX;
    private Vector2 _size;

    protected override void OnCreated() =>
        (_contentX, _containerX, _size) = (_content.AnchoredPosition.X, _layoutContainer.AnchoredPosition.X, _layout.SizeDelta);

    protected override void OnEnabled()
    {
        _content.AnchoredPosition = _content.AnchoredPosition with { X = _contentX - _way };
        _layoutContainer.AnchoredPosition = _layoutContainer.AnchoredPosition with { X = _containerX - _way };
        _layout.SizeDelta = _size - _growth;
        Restart(_sequence)
            .X(_content, _contentX, Time)
            .With.X(_layoutContainer, _containerX, Time).Ease(EaseKind.OutQuad)
            .With.Size(_layout, _size, Time);
    }
}
