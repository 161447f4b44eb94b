using System.Globalization;

namespace Engine;

/// <summary>A line that somebody writes: its text, the caret, and what is selected.</summary>
internal sealed class TypedLine
{
    /// <summary>Where the selection began; it reaches to the caret.</summary>
    private int _anchor;

    public string Text { get; private set; } = "";

    /// <summary>Letters before the caret.</summary>
    public int Caret { get; private set; }

    public int Start => Math.Min(_anchor, Caret);

    public int End => Math.Max(_anchor, Caret);

    public string Selected => Text[Start..End];

    /// <summary>Another text. Where all was selected, all still is.</summary>
    public void Write(string text)
    {
        var wasAll = Start == 0 && End == Text.Length;
        Text = text;
        if (wasAll) SelectAll();
        else (_anchor, Caret) = (Math.Min(_anchor, text.Length), Math.Min(Caret, text.Length));
    }

    public void SelectAll() => (_anchor, Caret) = (0, Text.Length);

    public void SelectWord(int place)
    {
        if (Text.Length == 0) return;
        var isWord = IsWord(Math.Min(place, Text.Length - 1));
        (_anchor, Caret) = (place, place);
        while (_anchor > 0 && IsWord(_anchor - 1) == isWord) _anchor--;
        while (Caret < Text.Length && IsWord(Caret) == isWord) Caret++;
    }

    /// <param name="selects">What lies between is selected.</param>
    public void MoveTo(int place, bool selects)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!selects) _anchor = Caret;
    }

    /// <summary>Puts this where the selection is, or at the caret.</summary>
    public void Insert(string text)
    {
        var start = Start;
        Text = Text.Remove(start, End - start).Insert(start, text);
        _anchor = Caret = start + text.Length;
    }

    /// <summary>One character to whoever types, such as an emoji, may be several to a string.</summary>
    public int Next(int place, bool byWord = false)
    {
        if (!byWord) return place + StringInfo.GetNextTextElementLength(Text, place);
        while (place < Text.Length && !IsWord(place)) place++;
        while (place < Text.Length && IsWord(place)) place++;
        return place;
    }

    public int Previous(int place, bool byWord = false)
    {
        if (!byWord)
        {
            var before = 0;
            for (var next = Next(0); next < place; next = Next(next)) before = next;
            return before;
        }

        while (place > 0 && !IsWord(place - 1)) place--;
        while (place > 0 && IsWord(place - 1)) place--;
        return place;
    }

    /// <summary>Marks and the halves of an emoji belong to the letters around them.</summary>
    private bool IsWord(int place) => !char.IsWhiteSpace(Text[place]) && !char.IsPunctuation(Text[place]) && !char.IsSymbol(Text[place]);
}
