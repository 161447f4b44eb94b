using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Dots while the client tries, then a sign of how it ended.</summary>
public sealed class ReconnectionPopupWidget : UiAnimation
{
    private const float ReadingTime = 0.5f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subheader = null!;

    [Authored]
    private SceneObject _iconReconnect = null!;

    [Authored]
    private Image _iconBorder = null!;

    [Authored]
    private Image _icon = null!;

    /// <summary>All that takes the colour of the <see cref="Outcome"/>.</summary>
    [Authored]
    private ColorStyleComponent[] _colorStyles = [];

    [Authored]
    private Sprite? _check;

    [Authored]
    private Sprite? _fail;

    private enum Outcome
    {
        Success,
        Failure,
        InProgress,
    }

    /// <summary>It does not try any more, and the outcome could be read.</summary>
    public bool IsComplete => !_iconReconnect.ActiveInHierarchy && !_sequence.IsPlaying;

    public void ShowReconnection() => Show(
        Outcome.InProgress, LocalizationKeys.MetaReconnectionPopupConnectingHeader, LocalizationKeys.MetaReconnectionPopupConnectingText);

    public void ShowSuccess() =>
        Show(Outcome.Success, LocalizationKeys.MetaReconnectionPopupSuccessHeader, LocalizationKeys.MetaReconnectionPopupSuccessText);

    public void ShowFailure() =>
        Show(Outcome.Failure, LocalizationKeys.MetaReconnectionPopupFailureHeader, LocalizationKeys.MetaReconnectionPopupFailureText);

    private void Show(Outcome outcome, string headerKey, string textKey)
    {
        _header.Localize(headerKey);
        _subheader.Localize(textKey);
        _iconReconnect.Active = outcome == Outcome.InProgress;
        _iconBorder.SceneObject.Active = outcome != Outcome.InProgress;
        _icon.Sprite = outcome == Outcome.Success ? _check : _fail;
        foreach (var style in _colorStyles) style.ApplyStyle((int)outcome);
        Restart(_sequence).Unscaled().Wait(ReadingTime);
    }
}
