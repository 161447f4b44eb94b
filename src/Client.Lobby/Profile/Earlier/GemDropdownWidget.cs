/*
 * Slides a panel in and out and folds its lower part open or shut. OnOpen and OnClose move and
 * fade the whole panel, while OpenDropdown and CloseDropdown change the inset of the lower part,
 * its alpha and the arrow. The button picks between the last two by _isOpened. These animations go
 * through one sequence slot, and each method sets its start values first, so it does not depend on
 * where the one before stopped.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A panel that slides in, with a lower part that unfolds. No screen of today carries it.</summary>
public sealed class GemDropdownWidget : UiAnimation
{
    /// <summary>
    /// Values for the vertical padding of the layout: at -1000 the lower part is pulled away, at 32
    /// it is in place.
    /// </summary>
    private const float Folded = -1000;
    private const float Unfolded = 32;

    private static readonly Vector3 ArrowFolded = new(0, 0, 90);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private StackLayout _verticalLayout = null!;

    [Authored]
    private CanvasGroup _canvasDropdown = null!;

    [Authored]
    private Transform _arrow = null!;

    [Authored]
    private Image _image = null!;

    [Authored]
    private Button _button = null!;

    [Authored]
    private Vector2 _rectPos = new(-378, -187);

    private bool _isOpened;

    /// <summary>
    /// Only X is animated: with the default _rectPos the panel starts at -100 and moves to -378
    /// while it fades in.
    /// </summary>
    public void OnOpen()
    {
        (_rect.AnchoredPosition, _canvasGroup.Alpha, _canvasGroup.SceneObject.Active) = (_rectPos with { X = -100 }, 0, true);
        Restart(_sequence).X(_rect, _rectPos.X, 0.2f).Ease(EaseKind.OutQuad).With.Alpha(_canvasGroup, 1, 0.2f);
    }

    public void OnClose()
    {
        (_rect.AnchoredPosition, _canvasGroup.Alpha) = (_rectPos, 1);
        Restart(_sequence).X(_rect, -100, 0.3f).Ease(EaseKind.InQuad).With.Alpha(_canvasGroup, 0, 0.3f).Hide(_canvasGroup.SceneObject);
    }

    public void OpenDropdown()
    {
        // Has to come before the sequence, whose getter reads the padding as it stands.
        SetInset(Folded);
        (_canvasDropdown.Alpha, _image.Alpha, _canvasDropdown.SceneObject.Active, _isOpened) = (0, 0.15f, true, true);
        Restart(_sequence).Number(() => _verticalLayout.Padding.Y, SetInset, Unfolded, 0.2f, this).With
            .RotateLocal(_arrow, Vector3.Zero, 0.2f)
            .Wait(0.1f).Alpha(_canvasDropdown, 1, 0.1f).Ease(EaseKind.InQuad);
    }

    public void CloseDropdown()
    {
        SetInset(Unfolded);
        (_canvasDropdown.Alpha, _isOpened) = (1, false);
        Restart(_sequence).Alpha(_canvasDropdown, 0, 0.1f).Ease(EaseKind.OutQuad)
            .Number(() => _verticalLayout.Padding.Y, SetInset, Folded, 0.3f, this).With.Alpha(_image, 0, 0.3f).With
            .RotateLocal(_arrow, ArrowFolded, 0.2f)
            .Hide(_canvasDropdown.SceneObject);
    }

    /// <summary>
    /// Brings the lower part to its closed look at once, without animation; OnHidden uses it so
    /// that the panel does not come back unfolded.
    /// </summary>
    public void SetClosed()
    {
        SetInset(Unfolded);
        _arrow.LocalEulerAngles = ArrowFolded;
        (_canvasDropdown.Alpha, _image.Alpha, _canvasDropdown.SceneObject.Active, _isOpened) = (0, 0, false, false);
    }

    protected override void OnCreated() => _button.Clicked.AddListener(() =>
    {
        if (_isOpened) CloseDropdown();
        else OpenDropdown();
    });

    protected override void OnHidden()
    {
        base.OnHidden();
        SetClosed();
    }

    /// <summary>
    /// Rounds to whole units, so 31.6 becomes 32, and leaves the other three paddings alone.
    /// </summary>
    private void SetInset(float inset) => _verticalLayout.Padding = _verticalLayout.Padding with { Y = MathF.Round(inset) };
}
