using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// A question that is answered with one of a few cards. The chosen one steps forward, and the next question comes from the right.
/// </summary>
public sealed class FeedbackCardsSlideWidget : UiAnimation
{
    private const float Way = 216;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private CanvasGroup _content = null!;

    [Authored]
    private RectTransform _slide = null!;

    public Button[] Buttons = [];

    /// <summary>One for each button, around it.</summary>
    public Graphic[] Glows = [];
    public Text Header = null!;

    protected override void OnCreated()
    {
        foreach (var (button, glow) in Buttons.Zip(Glows)) button.Clicked.AddListener(() => Choose(button, glow));
    }

    /// <summary>Another kind of question may have come before the chosen card was back.</summary>
    protected override void OnEnabled()
    {
        Unchoose();
        _content.Interactable = true;
    }

    private void Choose(Button chosen, Graphic glow)
    {
        _content.Interactable = false;
        Restart(_sequence)
            .Scale(chosen.Transform, 1.05f, 0.3f).Ease(EaseKind.OutQuint).With.Alpha(glow, 1, 0.3f)
            .At(0.3f).Alpha(_content, 0, 0.3f).Ease(EaseKind.InQuint).With.X(_slide, -Way, 0.3f).Ease(EaseKind.InQuint)
            .At(0.8f).Call(() =>
            {
                Unchoose();
                _slide.AnchoredPosition = _slide.AnchoredPosition with { X = Way };
            })
            .At(0.8f).Alpha(_content, 1, 0.3f).Ease(EaseKind.OutQuint).With.X(_slide, 0, 0.3f).Ease(EaseKind.OutQuint)
            .Call(() => _content.Interactable = true);
    }

    private void Unchoose()
    {
        foreach (var button in Buttons) button.Transform.LocalScale = Vector3.One;
        foreach (var glow in Glows) glow.Alpha = 0;
    }
}
