using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The list of letters comes from the left and the open one from the right. Both can be used once they have arrived.</summary>
public sealed class InboxAnimation : UiAnimation
{
    private const float Time = 0.3f;

    private static readonly Vector2 LettersWay = new(-212, 0);
    private static readonly Vector2 MainWindowWay = new(136, 0);

    private readonly SequenceSlot _sequence = new();
    private Vector2 _lettersPos;
    private Vector2 _mainWindowPos;

    [Authored]
    private RectTransform _rectLetters = null!;

    [Authored]
    private CanvasGroup _canvasGroupLetters = null!;

    [Authored]
    private RectTransform _rectMainWindow = null!;

    [Authored]
    private CanvasGroup _canvasGroupMainWindow = null!;

    protected override void OnCreated() =>
        (_lettersPos, _mainWindowPos) = (_rectLetters.AnchoredPosition, _rectMainWindow.AnchoredPosition);

    protected override void OnEnabled()
    {
        (_rectLetters.AnchoredPosition, _rectMainWindow.AnchoredPosition) = (_lettersPos + LettersWay, _mainWindowPos + MainWindowWay);
        (_canvasGroupLetters.Alpha, _canvasGroupMainWindow.Alpha) = (0, 0);
        SetInteractable(false);
        Restart(_sequence).Unscaled()
            .Position(_rectLetters, _lettersPos, Time).Ease(EaseKind.OutQuad).With.Position(_rectMainWindow, _mainWindowPos, Time)
            .Ease(EaseKind.OutQuad)
            .With.Alpha(_canvasGroupLetters, 1, Time).With.Alpha(_canvasGroupMainWindow, 1, Time)
            .Call(this, static inbox => inbox.SetInteractable(true));
    }

    private void SetInteractable(bool isOn) => (_canvasGroupLetters.Interactable, _canvasGroupMainWindow.Interactable) = (isOn, isOn);
}
