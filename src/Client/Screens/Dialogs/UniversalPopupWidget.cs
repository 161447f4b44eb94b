/*
 * Fills one reusable dialog and animates its buttons. A caller sets header and text through
 * InitializeBody and picks one or two buttons; a later call overwrites what the earlier one left,
 * so the same widget can be filled again. While a connection is retried, ShowReconnection swaps
 * the buttons for a sign, and ShowNoConnection swaps them back. Both play in the one _sequence
 * slot, so the newer replaces the older, and both use unscaled time.
 */
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Title, text and up to two buttons: the widget of all plain dialogs.</summary>
public sealed class UniversalPopupWidget : UiAnimation
{
    public const string Template = "universalpopup.prefab";

    private const float Change = 0.2f;

    private readonly SequenceSlot _sequence = new();
    /// <summary>
    /// The body's height with a text, taken over at the first InitializeBody; zero means not taken
    /// yet.
    /// </summary>
    private float _height;

    [Authored]
    private SceneObject? _background;

    [Authored]
    private Text? _header;

    [Authored]
    private Text? _text;

    [Authored]
    private Text? _tryReconnect;

    /// <summary>Dots that take turns while the client tries again.</summary>
    [Authored]
    private SceneObject? _iconReconnect;

    [Authored]
    private UniversalButtonWidget? _firstButton;

    [Authored]
    private UniversalButtonWidget? _secondButton;

    [Authored]
    private SceneObject? _buttonBox;

    public SceneObject? Background => _background;

    public UniversalButtonWidget FirstButton => _firstButton!;

    public UniversalButtonWidget SecondButton => _secondButton!;

    /// <summary>
    /// A null text key becomes an empty one, which hides the text.
    /// </summary>
    public void InitializeBody(string headerKey, string? textKey) =>
        InitializeBody(headerKey.CreateLocalizeData(), (textKey ?? "").CreateLocalizeData());

    public void InitializeBody(LocalizeData header, LocalizeData text)
    {
        _header.Localize(header.Key, header.Params);
        _text!.SceneObject.Active = !string.IsNullOrEmpty(text.Key);
        if (_text.SceneObject.Active) _text.Localize(text.Key, text.Params);
        var body = (RectTransform)_text.Transform.Parent!;
        // Read before the first resize, because later the body may hold the shrunk height. With
        // 300 read here and a text whose size delta is -80, the body is 300 high with a text and
        // 80 without.
        if (_height == 0) _height = body.SizeDelta.Y;
        // Without a text there is only what stands around it.
        body.SizeDelta = body.SizeDelta with { Y = _text.SceneObject.Active ? _height : -_text.Rect!.SizeDelta.Y };
    }

    /// <summary>The single button is the second one.</summary>
    public void InitializeOneButton(string buttonKey, PopupButtonColor buttonColor)
    {
        FirstButton.SceneObject.Active = false;
        Initialize(SecondButton, buttonKey, buttonColor);
    }

    public void InitializeTwoButtons(
        string button1Key, string button2Key, PopupButtonColor firstButtonColor, PopupButtonColor secondButtonStyle)
    {
        Initialize(FirstButton, button1Key, firstButtonColor);
        Initialize(SecondButton, button2Key, secondButtonStyle);
    }

    /// <summary>The buttons make room for a sign that the client is trying.</summary>
    public void ShowReconnection()
    {
        // The running sequence has to end first, as both animations drive the same scales and
        // alpha.
        _sequence.Kill(true);
        Restart(_sequence).Unscaled().Wait(Change)
            .Scale(FirstButton.Transform, 0, Change).Ease(EaseKind.InCubic)
            .With.Scale(SecondButton.Transform, 0, Change).Ease(EaseKind.InCubic)
            .Call(() =>
            {
                // Runs once the buttons have shrunk, so hiding their box is not seen as a jump.
                // Sign and icon start from nothing, and the steps below bring them in.
                _tryReconnect!.SceneObject.Active = true;
                _tryReconnect.Alpha = 0;
                _iconReconnect!.Transform.LocalScale = default;
                _buttonBox!.Active = false;
            })
            .Alpha(_tryReconnect!, 1, Change).With.Scale(_iconReconnect!.Transform, 1, Change);
    }

    /// <summary>The buttons come back.</summary>
    public void ShowNoConnection()
    {
        _sequence.Kill(true);
        Restart(_sequence).Unscaled()
            .Call(() =>
            {
                _tryReconnect!.SceneObject.Active = false;
                // Leaves only this callback; the steps below still run. Buttons that were never
                // hidden keep their scale instead of dropping to zero and growing again.
                if (_buttonBox!.Active) return;
                _buttonBox.Active = true;
                // A button comes on at its full size.
                FirstButton.Transform.LocalScale = SecondButton.Transform.LocalScale = default;
            })
            .Alpha(_tryReconnect!, 0, Change).Ease(EaseKind.InBack).With.Scale(_iconReconnect!.Transform, 0, Change).Ease(EaseKind.InBack)
            .Scale(FirstButton.Transform, 1, Change).Ease(EaseKind.OutBack)
            .With.Scale(SecondButton.Transform, 1, Change).Ease(EaseKind.OutBack);
    }

    private static void Initialize(UniversalButtonWidget button, string key, PopupButtonColor color)
    {
        button.SceneObject.Name = key;
        button.Init(key, (int)color);
        // InitializeOneButton may have switched this button off in an earlier use of the dialog.
        button.SceneObject.Active = true;
    }
}
