namespace Engine;

/// <summary>One line that a person types. Enter or leaving the field ends the edit; Escape brings the old text back.</summary>
public class InputField : Control
{
    private string _value = "";
    private string _before = "";

    /// <summary>Shows what was typed.</summary>
    public Text? Text;

    /// <summary>Seen while the field is empty.</summary>
    public Graphic? Placeholder;

    /// <summary>0 for no limit.</summary>
    public int CharacterLimit;

    /// <summary>Shows stars in place of letters.</summary>
    public bool IsSecret;

    public AuthoredEvent<string> Changed = new();

    public AuthoredEvent<string> Ended = new();

    public bool IsEditing { get; private set; }

    /// <summary>Letters before the cursor.</summary>
    public int Caret { get; private set; }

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
        foreach (var character in input.Typed)
        {
            if (char.IsControl(character) || (CharacterLimit > 0 && _value.Length >= CharacterLimit)) continue;
            var at = Caret++;
            Set(_value.Insert(at, character.ToString()), true);
        }

        if (input.WasPressed(Key.Backspace) && Caret > 0)
        {
            Caret--;
            Set(_value.Remove(Caret, 1), true);
        }

        if (input.WasPressed(Key.Delete) && Caret < _value.Length) Set(_value.Remove(Caret, 1), true);
        if (input.WasPressed(Key.Left)) Caret = Math.Max(Caret - 1, 0);
        if (input.WasPressed(Key.Right)) Caret = Math.Min(Caret + 1, _value.Length);
        if (input.WasPressed(Key.Home)) Caret = 0;
        if (input.WasPressed(Key.End)) Caret = _value.Length;
        if (input.WasPressed(Key.Escape)) Value = _before;
        if (input.WasPressed(Key.Enter) || input.WasPressed(Key.Escape)) EndEdit();
    }

    private void EndEdit()
    {
        if (!IsEditing) return;
        IsEditing = false;
        Ended.Invoke(_value);
    }

    private void Set(string value, bool notifies)
    {
        if (CharacterLimit > 0 && value.Length > CharacterLimit) value = value[..CharacterLimit];
        if (value == _value) return;
        _value = value;
        Caret = Math.Min(Caret, value.Length);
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
