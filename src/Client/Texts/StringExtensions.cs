using Engine;

namespace Client.Texts;

/// <summary>Times as the interface writes them.</summary>
public static class StringExtensions
{
    /// <summary>For places that are counted to ten; "-" for any other number.</summary>
    public static string IntToRoman(int number) => number is >= 1 and <= 10 ? SlotNumber.ToRoman(number) : "-";

    /// <summary>A countdown in its two largest units.</summary>
    public static void TimeSpanToTimer(this Text text, TimeSpan span)
    {
        if (span.Days > 0) text.Localize("timer.day.hour", span.Days, span.Hours);
        else if (span.Hours > 0) text.Localize("timer.hour.minute", span.Hours, span.Minutes);
        else text.Localize("timer.minute.second", span.Minutes, span.Seconds);
    }
}
