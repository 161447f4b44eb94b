using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Beside a list's <see cref="ScrollView"/>: brings a card to its middle, as far as the list's ends allow.</summary>
public sealed class CardListScroll : UiAnimation, IBeginDrag, IWheel
{
    private const float Duration = 0.3f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private ScrollView _view = null!;

    public void ShowTop()
    {
        KillAll();
        Runtime.Layout.Run();
        _view.NormalizedPosition = _view.NormalizedPosition with { Y = 1 };
    }

    /// <summary>Nothing pulls at a list that somebody moves.</summary>
    public void OnBeginDrag(PointerEvent pointer) => KillAll();

    public void OnWheel(PointerEvent pointer) => KillAll();

    public void Glide(RectTransform card)
    {
        var (window, content) = (_view.Viewport ?? _view.Rect!, _view.Content!);
        var hidden = content.Size.Y - window.Size.Y;
        if (hidden <= 0) return;
        _view.Stop();
        var place = content.InverseTransformPoint(card.TransformPoint(new Vector3((card.Min + card.Max) / 2, 0))).Y;
        var above = content.Max.Y - place - (window.Size.Y / 2);
        var now = hidden * (1 - _view.NormalizedPosition.Y);
        Restart(_sequence).Y(content, content.AnchoredPosition.Y + Math.Clamp(above, 0, hidden) - now, Duration);
    }
}
