using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The buttons below a letter fade in together.</summary>
public sealed class InboxButtonBlockAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    /// <summary>Without any there is nothing to show.</summary>
    [Authored]
    private RectTransform[] _button = [];

    [Authored]
    private CanvasGroup _buttonCanvasGroup = null!;

    protected override void OnEnabled()
    {
        _buttonCanvasGroup.Alpha = 0;
        if (_button.Length > 0) Restart(_sequence).Unscaled().Alpha(_buttonCanvasGroup, 1, 0.2f);
    }
}
