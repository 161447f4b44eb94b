using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>
/// One line that a person types, with the keys and the mouse of any desktop. Enter or leaving the field ends the edit.
/// </summary>
public class InputField : Control, IDrag
{
    /// <summary>Seconds until a key that is held does its work again, and between the times after that.</summary>
    private const float RepeatsAfter = 0.4f;
    private const float RepeatsEvery = 0.035f;
    private const double Blink = 0.5;
    private const double DoubleClickSeconds = 0.4;

    private readonly TypedLine _line = new();
    private double _caretMoved;
    private Key _held;
    private float _untilRepeat;
    private float _textStart;

    /// <summary>How far a line that is too long has moved to the left.</summary>
    private float _aside;
    private (double At, int Place) _lastPress = (double.NegativeInfinity, 0);

    /// <summary>Shows what was typed.</summary>
    public Text? Text;

    /// <summary>Seen while the field is empty.</summary>
    public Graphic? Placeholder;

    /// <summary>Blinks where the next letter goes. It lies beside the text, with the same parent.</summary>
    public Graphic? CaretMark;

    /// <summary>Lies behind the letters that are selected, with the same parent.</summary>
    public Graphic? SelectionMark;

    /// <summary>0 for no limit.</summary>
    public int CharacterLimit;

    /// <summary>For codes, which people say and write in pieces.</summary>
    public bool LeavesOutBlanks;

    /// <summary>Shows stars in place of letters.</summary>
    public bool IsSecret;

    /// <summary>Whoever opens the screen can type at once.</summary>
    public bool IsFirst;

    /// <summary>Enter presses the one of these that is there. The field stays selected, should the screen stay.</summary>
    public Button[] EnterPresses = [];

    /// <summary>Finds in a pasted text the one thing that belongs here, which then stands alone. Null where it has none.</summary>
    public Func<string, string?> FindInPasted = static _ => null;

    public AuthoredEvent<string> Changed = new();

    public AuthoredEvent<string> Ended = new();

    public bool IsEditing { get; private set; }

    /// <summary>Letters before the cursor.</summary>
    public int Caret => _line.Caret;

    /// <summary>Letters before what is selected, and before its end.</summary>
    public (int Start, int End) Selection => (_line.Start, _line.End);

    [Authored]
    public string Value
    {
        get => _line.Text;
        set => Set(value ?? "", true);
    }

    public void SetValueWithoutNotify(string value) => Set(value, false);

    public override void OnSelect()
    {
        base.OnSelect();
        _line.SelectAll();
        BeginEdit();
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        EndEdit();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        BeginEdit();
        var (place, now) = (PlaceAt(pointer.Position), Clock.UnscaledTime);
        if (place == _lastPress.Place && now - _lastPress.At < DoubleClickSeconds) _line.SelectWord(place);
        else _line.MoveTo(place, IsDown(Key.LeftShift, Key.RightShift));
        _lastPress = (now, place);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsEditing) MoveTo(PlaceAt(pointer.Position), selects: true);
    }

    protected override void OnCreated() => _textStart = Text?.Rect?.AnchoredPosition.X ?? 0;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
        if (IsFirst) Select();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndEdit();
        // Shown again at once, it can be chosen anew.
        if (Runtime.Pointers.Selected == SceneObject) Runtime.Pointers.Select(null);
    }

    protected override void OnUpdate()
    {
        var input = Runtime.Input;
        if (IsEditing) Edit(input);
        // A form takes it wherever the last click was.
        if (input.WasPressed(Key.Enter) && (IsEditing || EnterPresses.Length > 0)) Enter();
        else if (input.WasPressed(Key.Escape) && IsEditing) Runtime.Pointers.Select(null);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (CaretMark is not null) CaretMark.Enabled = IsEditing && (Clock.UnscaledTime - _caretMoved) % (2 * Blink) < Blink;
        if (SelectionMark is not null) SelectionMark.Enabled = IsEditing && _line.Start < _line.End;
        if (IsEditing) PlaceMarks();
    }

    private void Edit(InputState input)
    {
        Insert(input.Typed);
        // Some systems report the key for the third letter on a key as both together.
        var isCommand = IsDown(Key.LeftControl, Key.RightControl) && !IsDown(Key.LeftAlt, Key.RightAlt);
        if (isCommand) UseClipboard(input);
        var selects = IsDown(Key.LeftShift, Key.RightShift);
        var (start, end, hasSelection) = (_line.Start, _line.End, _line.Start < _line.End);
        if (Works(Key.Backspace)) Delete(hasSelection ? start : _line.Previous(Caret, isCommand), end);
        if (Works(Key.Delete)) Delete(start, hasSelection ? end : _line.Next(Caret, isCommand));
        // Without shift, an arrow leads to the selection's edge first.
        if (Works(Key.Left)) MoveTo(hasSelection && !selects && !isCommand ? start : _line.Previous(Caret, isCommand), selects);
        if (Works(Key.Right)) MoveTo(hasSelection && !selects && !isCommand ? end : _line.Next(Caret, isCommand), selects);
        if (input.WasPressed(Key.Home)) MoveTo(0, selects);
        if (input.WasPressed(Key.End)) MoveTo(Value.Length, selects);
    }

    /// <summary>On a slow machine both keys of a shortcut may be up again when the frame begins.</summary>
    private bool IsDown(Key left, Key right)
    {
        var input = Runtime.Input;
        return input.IsDown(left) || input.IsDown(right) || input.WasPressed(left) || input.WasPressed(right);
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

    private void UseClipboard(InputState input)
    {
        if (input.WasPressed(Key.A)) _line.SelectAll();
        if (input.WasPressed(Key.V)) Paste(Runtime.Outside.Clipboard);
        if (IsSecret || _line.Start == _line.End || !(input.WasPressed(Key.C) || input.WasPressed(Key.X))) return;
        Runtime.Outside.Clipboard = _line.Selected;
        if (input.WasPressed(Key.X)) Delete(_line.Start, _line.End);
    }

    private void Paste(string text)
    {
        var found = FindInPasted(text);
        if (found is not null) _line.SelectAll();
        Insert(found ?? text);
    }

    private void MoveTo(int place, bool selects)
    {
        _line.MoveTo(place, selects);
        _caretMoved = Clock.UnscaledTime;
    }

    private void Insert(ReadOnlySpan<char> typed)
    {
        if (typed.IsEmpty) return;
        var room = CharacterLimit > 0 ? CharacterLimit - Value.Length + _line.End - _line.Start : int.MaxValue;
        // A code is often copied with a blank or the line's end.
        if (typed.Length > room) typed = typed.Trim();
        var fitting = new StringBuilder();
        foreach (var character in typed.EnumerateRunes())
        {
            if (Rune.IsControl(character) || (LeavesOutBlanks && Rune.IsWhiteSpace(character))) continue;
            if (fitting.Length + character.Utf16SequenceLength <= room) fitting.Append(character);
        }

        if (fitting.Length > 0) Replace(fitting.ToString());
    }

    private void Delete(int start, int end)
    {
        if (start == end) return;
        _line.MoveTo(start, selects: false);
        _line.MoveTo(end, selects: true);
        Replace("");
    }

    private void Replace(string text)
    {
        _line.Insert(text);
        _caretMoved = Clock.UnscaledTime;
        Show();
        Changed.Invoke(Value);
    }

    /// <summary>The place between two letters that is nearest to a point on the screen.</summary>
    private int PlaceAt(Vector2 point)
    {
        if (Text?.Rect is not { } rect) return Value.Length;
        var (wanted, place) = (rect.ScreenToLocal(point).X - rect.Min.X - StartOfLine(rect), 0);
        while (place < Value.Length)
        {
            var next = _line.Next(place);
            if (wanted < (Measure(place) + Measure(next)) / 2) break;
            place = next;
        }

        return place;
    }

    /// <summary>A line that is too long moves aside, so that the place where one types is seen.</summary>
    private void PlaceMarks()
    {
        if (Text?.Rect is not { } rect) return;
        var (caret, room) = (Measure(Caret), RoomOf(rect));
        _aside = Math.Clamp(_aside, Math.Max(caret - room, 0), caret);
        _aside = Math.Min(_aside, Math.Max(Measure(Value.Length) - room, 0));
        rect.AnchoredPosition = rect.AnchoredPosition with { X = _textStart - _aside };
        var start = rect.LocalPosition.X + rect.Min.X + StartOfLine(rect);
        Place(CaretMark, start + caret);
        if (_line.Start == _line.End) return;
        var selected = Measure(_line.Start);
        Place(SelectionMark, start + selected);
        SelectionMark?.Rect?.SetSizeAlong(0, Measure(_line.End) - selected);

        static void Place(Graphic? mark, float x)
        {
            if (mark?.Rect is { } rect) rect.LocalPosition = rect.LocalPosition with { X = x };
        }
    }

    private float RoomOf(RectTransform rect) => rect.Width - Text!.Margins.X - Text.Margins.Z;

    /// <summary>From the left edge of the text's rectangle to the first letter.</summary>
    private float StartOfLine(RectTransform rect) =>
        Text!.Margins.X + (Math.Max(RoomOf(rect) - Measure(Value.Length), 0) * (int)Text.Horizontal / 2);

    private float Measure(int letters) => Runtime.TextMeasure.MeasureStart(Text!, letters);

    private void BeginEdit()
    {
        if (!IsInteractable) return;
        (IsEditing, _caretMoved) = (true, Clock.UnscaledTime);
    }

    private void EndEdit()
    {
        if (!IsEditing) return;
        IsEditing = false;
        if (CaretMark is not null) CaretMark.Enabled = false;
        if (SelectionMark is not null) SelectionMark.Enabled = false;
        Ended.Invoke(Value);
    }

    private void Enter()
    {
        var button = Array.Find(EnterPresses, button => button.IsActiveAndEnabled);
        if (button is null)
        {
            Runtime.Pointers.Select(null);
            return;
        }

        EndEdit();
        Runtime.Pointers.PressByKey(button);
        if (IsActiveAndEnabled && Runtime.Pointers.Selected == SceneObject) BeginEdit();
    }

    private void Set(string value, bool notifies)
    {
        if (CharacterLimit > 0 && value.Length > CharacterLimit) value = value[..CharacterLimit];
        if (value == Value) return;
        _line.Write(value);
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
            Text.Value = IsSecret ? new string('*', Value.Length) : Value;
        }

        if (Placeholder is not null) Placeholder.Enabled = Value.Length == 0;
    }
}
