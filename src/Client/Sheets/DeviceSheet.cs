using System.Globalization;
using System.Numerics;
using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using VX.NativeServices;

namespace Client.Sheets;

/// <summary>
/// Draws over the game what the device's services ask. Make one when the window opens: it needs no text and no template that are loaded
/// later.
/// </summary>
public sealed class DeviceSheet : Component, ISheet
{
    public const string FileName = "devicesheet.prefab";

    private const int AboveAll = 12;
    private const float Width = 640;
    private const float BareHeight = 320;
    private const float PartHeight = 68;

    /// <summary>What a text has beside the rest of a bare sheet; a longer one makes the sheet higher.</summary>
    private const float TextWidth = 568;
    private const float TextHeight = 104;

    private readonly Queue<(SheetQuestion Question, TaskCompletionSource<SheetAnswer> Answer)> _waiting = new();

    [Authored]
    private PopupBody _frame = null!;

    [Authored]
    private Image _plate = null!;

    [Authored]
    private Text _title = null!;

    /// <summary>Seconds until the sheet closes by itself.</summary>
    [Authored]
    private Text _rest = null!;

    [Authored]
    private Text _text = null!;

    /// <summary>Terms may be longer than the window is high. What is typed stays in sight below them.</summary>
    [Authored]
    private ScrollView _parts = null!;

    [Authored]
    private SheetToggle _toggle = null!;

    [Authored]
    private InputField _field = null!;

    /// <summary>From the right to the left.</summary>
    [Authored]
    private UniversalButtonWidget[] _buttons = [];

    private CardList<SheetToggle>? _toggles;
    private Color _usualColor;
    private Vector2 _endOfParts;
    private float _seconds;

    public bool IsAsking => _waiting.Count > 0;

    /// <param name="authored">Has the files that need no building.</param>
    public static DeviceSheet Open(ContentLibrary authored)
    {
        var canvas = authored.Load<SceneObject>("uiroot.prefab").Instantiate();
        canvas.KeepAcrossScenes();
        canvas.GetComponent<Canvas>()!.Order = AboveAll;
        return authored.Load<SceneObject>(FileName).Instantiate(canvas.Transform).GetComponent<DeviceSheet>()!;
    }

    public Task<SheetAnswer> Ask(SheetQuestion question)
    {
        var answer = new TaskCompletionSource<SheetAnswer>();
        _waiting.Enqueue((question, answer));
        if (_waiting.Count == 1) Open(question);
        return answer.Task;
    }

    protected override void OnCreated() => (_usualColor, _endOfParts) = (_plate.Color, _parts.Rect!.OffsetMin);

    protected override void OnUpdate()
    {
        if (!_waiting.TryPeek(out var shown)) return;
        var input = Runtime.Current.Input;
        if (input.WasPressed(Key.Enter) && shown.Question.Seconds <= 0)
        {
            Close(0);
        }
        else if (shown.Question.Seconds > 0)
        {
            _seconds -= Runtime.Current.Clock.UnscaledDeltaTime;
            _rest.Value = MathF.Ceiling(_seconds).ToString(CultureInfo.InvariantCulture);
            if (_seconds <= 0) Close(-1);
        }
    }

    protected override void OnDestroyed()
    {
        WindowActionsStack.Remove(Cancel);
        while (_waiting.TryDequeue(out var asked))
            asked.Answer.TrySetResult(new SheetAnswer(asked.Question.Buttons.Length - 1) { WasLeft = true });
    }

    private void Open(SheetQuestion question)
    {
        _title.WriteTyped(question.Title);
        _text.WriteTyped(question.Text);
        _seconds = question.Seconds;
        _text.SceneObject.Active = question.Text.Length > 0;
        _rest.SceneObject.Active = question.Seconds > 0;
        _field.SceneObject.Active = question.Field is not null;
        _field.Value = question.Field ?? "";
        for (var index = 0; index < _buttons.Length; index++)
        {
            var (button, number) = (_buttons[index], index);
            button.SceneObject.Active = index < question.Buttons.Length;
            if (!button.SceneObject.Active) continue;
            button.GetComponentInChildren<Text>(includeInactive: true)!.Value = question.Buttons[index];
            button.Does(() => Close(number));
        }

        (_toggles ??= new CardList<SheetToggle>(_toggle, _toggle.Transform.Parent!))
            .Show(question.Toggles, static (row, toggle) => row.Show(toggle.Text, toggle.IsOn));
        _plate.Color = question.Background ?? _usualColor;
        var excess = Math.Max(0, Runtime.TextMeasure.Measure(_text, TextWidth).Y - TextHeight);
        _frame.Size = new Vector2(Width, BareHeight + excess + (PartHeight * (question.Toggles.Count + (question.Field is null ? 0 : 1))));
        _frame.SceneObject.Active = true;
        _parts.Rect!.OffsetMin = _endOfParts + new Vector2(0, question.Field is null ? 0 : PartHeight);
        _parts.Content!.AnchoredPosition = Vector2.Zero;
        if (question.Field is not null) Runtime.Current.Pointers.Select(_field.SceneObject);
        // Who only has to wait loses something by that button: it looks like it.
        _buttons[0].SetLook((int)(question.Seconds > 0 ? PopupButtonColor.Red : PopupButtonColor.Green));
        WindowActionsStack.AddAction(Cancel);
    }

    private void Cancel() => Close(_waiting.Peek().Question.Buttons.Length - 1, wasLeft: true);

    private void Close(int button, bool wasLeft = false)
    {
        WindowActionsStack.Remove(Cancel);
        _frame.SceneObject.Active = false;
        var (question, answer) = _waiting.Dequeue();
        if (question.Field is not null) Runtime.Current.Pointers.Select(null);
        bool[] toggles = [.. _toggles!.Shown.Select(toggle => toggle.IsOn)];
        if (_waiting.TryPeek(out var next)) Open(next.Question);
        answer.SetResult(new SheetAnswer(button) { Toggles = toggles, Text = _field.Value, WasLeft = wasLeft });
    }
}
