using System.Numerics;

namespace Engine.Tests;

public sealed class TypingTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly InputField _field;

    public TypingTests()
    {
        var canvas = new SceneObject("Canvas").AddComponent<RectTransform>();
        canvas.AddComponent<Canvas>();
        var rect = new SceneObject("Field", canvas).AddComponent<RectTransform>();
        _field = rect.AddComponent<InputField>();
        _field.Text = Add("Text", rect).AddComponent<Text>();
        (_field.Text.FontSize, _field.Text.Horizontal, _field.Text.Wraps) = (20, HorizontalAlignment.Left, false);
        _field.CaretMark = Add("Caret", rect).AddComponent<Image>();
        _field.Select();
        _runtime.Step(0.02);
    }

    public void Dispose() => _runtime.Dispose();

    private static RectTransform Add(string name, Transform parent) => new SceneObject(name, parent).AddComponent<RectTransform>();

    private void Hold(Key key, double seconds)
    {
        _runtime.Input.SetKey(key, true);
        for (; seconds > 0; seconds -= 0.01) _runtime.Step(0.01);
        _runtime.Input.SetKey(key, false);
        _runtime.Step(0.01);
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

    [Fact]
    public void WhatIsPastedFitsTheFieldAndStaysOnOneLine()
    {
        _field.CharacterLimit = 6;
        _runtime.Outside.Clipboard = "ab\r\ncd<b>";
        _runtime.Input.SetKey(Key.LeftControl, true);
        Hold(Key.V, 0.01);
        Assert.Equal(("abcd<b", 6), (_field.Value, _field.Caret));
    }

    [Fact]
    public void AnEmojiIsTypedAndTakenBackAsOneCharacter()
    {
        _field.CharacterLimit = 6;
        _runtime.Outside.Clipboard = "a🦎b🦎c";
        _runtime.Input.SetKey(Key.LeftControl, true);
        Hold(Key.V, 0.01);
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
}
