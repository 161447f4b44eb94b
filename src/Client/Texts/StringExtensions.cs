using Engine;

namespace Client.Texts;

/// <summary>The two units that a countdown is written in.</summary>
public enum TimerType
{
    DayHour = 0,
    HourMinute = 1,
    MinuteSecond = 2,
}

/// <summary>Times as the interface writes them.</summary>
public static class StringExtensions
{
    /// <summary>For places that are counted to ten; "-" for any other number.</summary>
    public static string IntToRoman(int number) => number is >= 1 and <= 10 ? SlotNumber.ToRoman(number) : "-";

    /// <summary>A countdown in its two largest units.</summary>
    public static void TimeSpanToTimer(this Text text, TimeSpan span)
    {
        var type = span.TimeSpanToTimer(out var first, out var second);
        text.Localize(
            type switch
            {
                TimerType.DayHour => "timer.day.hour",
                TimerType.HourMinute => "timer.hour.minute",
                _ => "timer.minute.second",
            },
            first, second);
    }

    /// <param name="first">Of the larger unit.</param>
    public static TimerType TimeSpanToTimer(this TimeSpan span, out int first, out int second)
    {
        (first, second, var type) = span switch
        {
            { Days: > 0 } => (span.Days, span.Hours, TimerType.DayHour),
            { Hours: > 0 } => (span.Hours, span.Minutes, TimerType.HourMinute),
            _ => (span.Minutes, span.Seconds, TimerType.MinuteSecond),
        };
        return type;
    }
}
