using System.Numerics;

namespace Engine.Tests;

public sealed class TypingTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly InputField _field;
    private readonly Game _game;

    public TypingTests()
    {
        var canvas = new SceneObject("Canvas").AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        _game = canvas.AddComponent<Game>();
        var rect = new SceneObject("Field", canvas).AddComponent<RectTransform>();
        rect.AddComponent<InputArea>();
        _field = rect.AddComponent<InputField>();
        _field.Text = Add("Text", rect).AddComponent<Text>();
        (_field.Text.FontSize, _field.Text.Horizontal, _field.Text.Wraps) = (20, HorizontalAlignment.Left, false);
        _field.CaretMark = Add("Caret", rect).AddComponent<Image>();
        _field.Select();
        _runtime.Step(0.02);
    }

    public void Dispose() => _runtime.Dispose();

    private static RectTransform Add(string name, Transform parent) => new SceneObject(name, parent).AddComponent<RectTransform>();

    private void Click(float from, float to)
    {
        _runtime.Input.MoveMouse(new Vector2(from, 360), default);
        _runtime.Input.SetKey(Key.MouseLeft, true);
        _runtime.Step(0.02);
        _runtime.Input.MoveMouse(new Vector2(to, 360), default);
        _runtime.Step(0.02);
        _runtime.Input.SetKey(Key.MouseLeft, false);
        _runtime.Step(0.02);
    }

    private string Describe()
    {
        var (start, end) = _field.Selection;
        var marked = _field.Value.Insert(_field.Caret, "|");
        return start == end ? marked : marked.Insert(end + 1, "]").Insert(start, "[");
    }

    private void Hold(Key key, double seconds)
    {
        _runtime.Input.SetKey(key, true);
        for (; seconds > 0; seconds -= 0.01) _runtime.Step(0.01);
        _runtime.Input.SetKey(key, false);
        _runtime.Step(0.01);
    }

    [Theory]
    [InlineData("see #482 there", "#482|")]
    [InlineData("see", "xysee|")]
    public void WhatAFieldFindsInAPastedTextStandsAlone(string copied, string expected)
    {
        (_field.CharacterLimit, _field.Value) = (6, "xy");
        _field.FindInPasted = static text => text.IndexOf('#') is >= 0 and var start ? text.Substring(start, 4) : null;
        _runtime.Outside.Clipboard = copied;
        _runtime.Input.SetKey(Key.End, true);
        _runtime.Step(0.01);
        _runtime.Input.SetKey(Key.LeftControl, true);
        Hold(Key.V, 0.01);
        Assert.Equal(expected, Describe());
    }

    [Fact]
    public void AHeldKeyRepeatsAfterAMoment()
    {
        _field.Value = new string('x', 30);
        _runtime.Input.SetKey(Key.End, true);
        _runtime.Step(0.01);
        Hold(Key.Backspace, 0.3);
        Assert.Equal(29, _field.Value.Length);
        Hold(Key.Backspace, 0.75);
        Assert.InRange(_field.Value.Length, 16, 20);
    }

    [Theory]
    [InlineData("ab\r\ncd<b>")]
    [InlineData(" abcd<b\n")]
    public void WhatIsPastedFitsTheFieldAndStaysOnOneLine(string copied)
    {
        _field.CharacterLimit = 6;
        _runtime.Outside.Clipboard = copied;
        _runtime.Input.SetKey(Key.LeftControl, true);
        Hold(Key.V, 0.01);
        Assert.Equal(("abcd<b", 6), (_field.Value, _field.Caret));
    }

    [Fact]
    public void ABlankTakesNoLettersPlaceInACode()
    {
        (_field.CharacterLimit, _field.LeavesOutBlanks) = (6, true);
        _runtime.Outside.Clipboard = "mm m\u00A0047";
        _runtime.Input.SetKey(Key.LeftControl, true);
        Hold(Key.V, 0.01);
        _runtime.Input.SetKey(Key.LeftControl, false);
        Hold(Key.Left, 0.01);
        Hold(Key.Backspace, 0.01);
        foreach (var letter in " 5") _runtime.Input.Type(letter);
        _runtime.Step(0.01);
        Assert.Equal("mmm05|7", Describe());
    }

    [Fact]
    public void AnEmojiIsTypedAndTakenBackAsOneCharacter()
    {
        _field.CharacterLimit = 6;
        _runtime.Outside.Clipboard = "a🦎b🦎c";
        _runtime.Input.SetKey(Key.LeftControl, true);
        Hold(Key.V, 0.01);
        _runtime.Input.SetKey(Key.LeftControl, false);
        Assert.Equal("a🦎b🦎", _field.Value);
        Hold(Key.Backspace, 0.01);
        Hold(Key.Left, 0.01);
        Hold(Key.Left, 0.01);
        _runtime.Input.Type('x');
        _runtime.Step(0.01);
        Assert.Equal("ax🦎b", _field.Value);
        Hold(Key.Delete, 0.01);
        Assert.Equal("axb", _field.Value);
    }

    /// <summary>"|" is the caret, what is selected stands between brackets; letters and texts in quotes are typed.</summary>
    [Theory]
    [InlineData("Old Mountain", "'Möwe'", "Möwe|")]
    [InlineData("Old Mountain", "Left 'x'", "x|Old Mountain")]
    [InlineData("Old Mountain", "End Backspace Backspace", "Old Mounta|")]
    [InlineData("Old Mountain", "End Ctrl+Left", "Old |Mountain")]
    [InlineData("Old Mountain", "Home Ctrl+Right Ctrl+Right Ctrl+Right", "Old Mountain|")]
    [InlineData("Old Mountain", "Home Shift+Right Shift+Right", "[Ol|]d Mountain")]
    [InlineData("Old Mountain", "End Shift+Ctrl+Left Delete", "Old |")]
    [InlineData("Old Mountain", "End Ctrl+Backspace", "Old |")]
    [InlineData("Old Mountain", "Home Ctrl+Delete", "| Mountain")]
    [InlineData("Old Mountain", "End Shift+Home Right 's'", "Old Mountains|")]
    [InlineData("Old Mountain", "End Ctrl+A", "[Old Mountain|]")]
    [InlineData("Old Mountain", "Home Shift+Ctrl+Right Ctrl+X End Ctrl+V", " MountainOld|")]
    [InlineData("Old Mountain", "Home Shift+Right Ctrl+C Right Ctrl+V", "OO|ld Mountain")]
    [InlineData("Old Mountain", "End Ctrl+RightAlt+A", "Old Mountain|")]
    [InlineData("Mo\u0308we", "End Left Left Backspace", "M|we")]
    public void KeysDoWhatTheyDoOnEveryDesktop(string text, string keys, string expected)
    {
        _field.Value = text;
        foreach (var step in keys.Split(' '))
        {
            if (step[0] == '\'')
            {
                foreach (var letter in step.Trim('\'')) _runtime.Input.Type(letter);
                _runtime.Step(0.02);
                continue;
            }

            Key[] pressed = [.. step.Split('+').Select(static name => name switch
            {
                "Ctrl" => Key.LeftControl,
                "Shift" => Key.RightShift,
                _ => Enum.Parse<Key>(name),
            })];
            foreach (var key in pressed) _runtime.Input.SetKey(key, true);
            _runtime.Step(0.02);
            foreach (var key in pressed) _runtime.Input.SetKey(key, false);
            _runtime.Step(0.02);
        }

        Assert.Equal(expected, Describe());
    }

    /// <summary>The field lies around the middle of the screen, from 590 to 690; a letter is 10 wide.</summary>
    [Fact]
    public void TheMousePlacesTheCaretAndSelects()
    {
        _field.Value = "a bcd e";
        Click(632, 632);
        Assert.Equal("a bc|d e", Describe());
        _runtime.Step(1);
        Click(611, 652);
        Assert.Equal("a [bcd |]e", Describe());
        _runtime.Step(1);
        Click(621, 621);
        Click(621, 621);
        Assert.Equal("a [bcd|] e", Describe());
        _runtime.Input.Type('x');
        _runtime.Step(0.02);
        Assert.Equal("a x| e", Describe());
    }

    [Fact]
    public void AfterEnterAClickGoesOn()
    {
        Hold(Key.Enter, 0.01);
        Assert.False(_field.IsEditing);
        Click(600, 600);
        _runtime.Input.Type('a');
        _runtime.Step(0.02);
        Assert.Equal("a|", Describe());
    }

    /// <summary>A form that refuses what was typed is still there, and so is whoever types.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void EnterPressesWhatTheMouseCouldPress(bool isCovered, int expected)
    {
        var button = Add("Button", _field.Transform.Parent!).AddComponent<Button>();
        button.AddComponent<Image>();
        button.Rect!.AnchoredPosition = new Vector2(0, 200);
        button.Clicked.AddListener(() => _game.ClickedIn = _runtime.Clock.Frame);
        var told = 0;
        _runtime.Pointers.Clicked += _ => told++;
        _field.EnterPresses = [button];
        if (isCovered) Add("Popup", _field.Transform.Parent!).AddComponent<Image>().Rect!.SizeDelta = new Vector2(1000);
        _runtime.Step(0.02);
        Hold(Key.Enter, 0.01);
        _runtime.Input.Type('a');
        _runtime.Step(0.02);
        Assert.Equal((expected, "a|"), (_game.Clicks, Describe()));

        _runtime.Pointers.Select(null);
        Hold(Key.Enter, 0.01);
        Assert.Equal((2 * expected, 2 * expected), (_game.Clicks, told));
    }

    /// <summary>Both keys went down and up between two frames.</summary>
    [Fact]
    public void AQuickShortcutIsOne()
    {
        _field.Value = "old";
        foreach (var isDown in new[] { true, false })
        {
            _runtime.Input.SetKey(Key.LeftControl, isDown);
            _runtime.Input.SetKey(Key.A, isDown);
        }

        _runtime.Step(0.02);
        Assert.Equal("[old|]", Describe());
    }

    /// <summary>Letters are 10 wide, the field 100.</summary>
    [Theory]
    [InlineData(4, -10)]
    [InlineData(30, 50)]
    public void TheCaretIsSeenWhereTheNextLetterGoes(int letters, float place)
    {
        foreach (var letter in new string('x', letters)) _runtime.Input.Type(letter);
        _runtime.Step(0.02);
        _runtime.Step(0.02);
        Assert.Equal((true, place), (_field.CaretMark!.Enabled, _field.CaretMark.Rect!.LocalPosition.X));
    }

    /// <summary>Looks for clicks once a frame, before the field has its turn.</summary>
    private sealed class Game : Component
    {
        public int ClickedIn = -1;
        public int Clicks;

        protected override void OnUpdate() => Clicks += ClickedIn == Clock.Frame ? 1 : 0;
    }
}
