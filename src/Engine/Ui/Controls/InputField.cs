using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>One line that a person types. Enter or leaving the field ends the edit; Escape brings the old text back.</summary>
public class InputField : Control
{
    /// <summary>Seconds until a key that is held does its work again, and between the times after that.</summary>
    private const float RepeatsAfter = 0.4f;
    private const float RepeatsEvery = 0.035f;
    private const double Blink = 0.5;

    private string _value = "";
    private string _before = "";
    private int _caret;
    private double _caretMoved;
    private Key _held;
    private float _untilRepeat;
    private float _textStart;

    /// <summary>Shows what was typed.</summary>
    public Text? Text;

    /// <summary>Seen while the field is empty.</summary>
    public Graphic? Placeholder;

    /// <summary>Blinks where the next letter goes. It lies beside the text, with the same parent.</summary>
    public Graphic? CaretMark;

    /// <summary>0 for no limit.</summary>
    public int CharacterLimit;

    /// <summary>Shows stars in place of letters.</summary>
    public bool IsSecret;

    public AuthoredEvent<string> Changed = new();

    public AuthoredEvent<string> Ended = new();

    public bool IsEditing { get; private set; }

    /// <summary>Letters before the cursor.</summary>
    public int Caret
    {
        get => _caret;
        private set => (_caret, _caretMoved) = (Math.Clamp(value, 0, _value.Length), Clock.UnscaledTime);
    }

    [Authored]
    public string Value
    {
        get => _value;
        set => Set(value ?? "", true);
    }

    public void SetValueWithoutNotify(string value) => Set(value, false);

    public override void OnSelect()
    {
        base.OnSelect();
        if (!IsInteractable) return;
        IsEditing = true;
        _before = _value;
        Caret = _value.Length;
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        EndEdit();
    }

    protected override void OnCreated() => _textStart = Text?.Rect?.AnchoredPosition.X ?? 0;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndEdit();
    }

    protected override void OnUpdate()
    {
        if (!IsEditing) return;
        var input = Runtime.Input;
        Insert(input.Typed);
        if (input.WasPressed(Key.V) && (input.IsDown(Key.LeftControl) || input.IsDown(Key.RightControl))) Insert(Runtime.Outside.Clipboard);
        if (Works(Key.Backspace) && Caret > 0)
        {
            var end = Caret;
            Caret -= LengthBefore(end);
            Set(_value.Remove(Caret, end - Caret), true);
        }

        if (Works(Key.Delete) && Caret < _value.Length) Set(_value.Remove(Caret, LengthAt(Caret)), true);
        if (Works(Key.Left)) Caret -= LengthBefore(Caret);
        if (Works(Key.Right)) Caret += LengthAt(Caret);
        if (input.WasPressed(Key.Home)) Caret = 0;
        if (input.WasPressed(Key.End)) Caret = _value.Length;
        if (input.WasPressed(Key.Escape)) Value = _before;
        if (input.WasPressed(Key.Enter) || input.WasPressed(Key.Escape)) EndEdit();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (CaretMark is null) return;
        CaretMark.Enabled = IsEditing && (Clock.UnscaledTime - _caretMoved) % (2 * Blink) < Blink;
        if (IsEditing) PlaceCaret();
    }

    /// <summary>Pressed now, or held for so long that it works again.</summary>
    private bool Works(Key key)
    {
        var input = Runtime.Input;
        if (input.WasPressed(key))
        {
            (_held, _untilRepeat) = (key, RepeatsAfter);
            return true;
        }

        if (key != _held || !input.IsDown(key)) return false;
        _untilRepeat -= Clock.UnscaledDeltaTime;
        if (_untilRepeat > 0) return false;
        _untilRepeat += RepeatsEvery;
        return true;
    }

    private void Insert(ReadOnlySpan<char> typed)
    {
        foreach (var character in typed.EnumerateRunes())
        {
            var length = character.Utf16SequenceLength;
            if (Rune.IsControl(character) || (CharacterLimit > 0 && _value.Length + length > CharacterLimit)) continue;
            var at = Caret;
            Set(_value.Insert(at, character.ToString()), true);
            Caret = at + length;
        }
    }

    /// <summary>An emoji is one character to whoever types, but two to a string.</summary>
    private int LengthAt(int place) => place + 1 < _value.Length && char.IsSurrogatePair(_value, place) ? 2 : 1;

    private int LengthBefore(int place) => place > 1 && char.IsSurrogatePair(_value, place - 2) ? 2 : 1;

    /// <summary>A line that is too long moves aside, so that the place where one types is seen.</summary>
    private void PlaceCaret()
    {
        if (Text?.Rect is not { } line || CaretMark?.Rect is not { } mark) return;
        var whole = Runtime.TextMeasure.MeasureStart(Text, Text.Characters.Length);
        var before = Runtime.TextMeasure.MeasureStart(Text, Math.Min(Caret, Text.Characters.Length));
        var room = line.Width - Text.Margins.X - Text.Margins.Z;
        var start = Text.Margins.X + (Math.Max(room - whole, 0) * (int)Text.Horizontal / 2);
        var aside = whole > room ? Math.Max(before - room, 0) : 0;
        line.AnchoredPosition = line.AnchoredPosition with { X = _textStart - aside };
        var place = line.LocalPosition + new Vector3(line.Min.X + start + before, 0, 0);
        mark.LocalPosition = mark.LocalPosition with { X = place.X };
    }

    private void EndEdit()
    {
        if (!IsEditing) return;
        IsEditing = false;
        if (CaretMark is not null) CaretMark.Enabled = false;
        Ended.Invoke(_value);
    }

    private void Set(string value, bool notifies)
    {
        if (CharacterLimit > 0 && value.Length > CharacterLimit) value = value[..CharacterLimit];
        if (value == _value) return;
        _value = value;
        _caret = Math.Min(_caret, value.Length);
        if (!IsActiveAndEnabled) return;
        Show();
        if (notifies) Changed.Invoke(value);
    }

    private void Show()
    {
        if (Text is not null)
        {
            // What a person types is no place for tags.
            Text.HasTags = false;
            Text.Value = IsSecret ? new string('*', _value.Length) : _value;
        }

        if (Placeholder is not null) Placeholder.Enabled = _value.Length == 0;
    }
}
