using System.Text;

namespace VX.Common.Extensions;

public static class StringExtensions
{
    public static bool IsNullOrEmpty(this string? value) => string.IsNullOrEmpty(value);
}

public static class DateTimeExtensions
{
    /// <summary>Whole seconds since 1970 of a time that is taken as UTC; times that don't fit count as the last that does.</summary>
    public static int GetUnixTimeStamp(this DateTime utcDateTime) =>
        (int)Math.Clamp((utcDateTime - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond, int.MinValue, int.MaxValue);

    public static int GetUnixTimeStamp() => DateTime.UtcNow.GetUnixTimeStamp();
}

public static class CollectionExtensions
{
    public static bool IsNullOrEmpty<T>(this IEnumerable<T>? collection) => collection == null || !collection.Any();

    /// <summary>False for an absent collection, whatever the target.</summary>
    public static bool EqualsCount<T>(this ICollection<T>? collection, int target) => collection?.Count == target;
}

public static class EnumExtensions
{
    /// <summary>Splits a name such as "UIWindow" into words: "UI Window".</summary>
    public static string ToHumanReadableFormat(this string? source)
    {
        var result = new StringBuilder();
        for (var i = 0; i < source?.Length; i++)
        {
            if (i > 0 && char.IsUpper(source[i]))
            {
                var previous = source[i - 1];
                var startsWord = char.IsUpper(previous)
                    ? i < source.Length - 1 && !char.IsUpper(source[i + 1])
                    : previous != ' ';
                if (startsWord)
                {
                    result.Append(' ');
                }
            }

            result.Append(source[i]);
        }

        return result.ToString();
    }
}

public static class FloatExtenstions
{
    /// <summary>The progress of the whole, while so many of its steps, from the current one on, are under way.</summary>
    public static float LerpProgress(this float progress, int currentIndex, int maxIndex, int length)
    {
        var step = 1f / maxIndex;
        var from = step * currentIndex;
        var to = step * Math.Min(currentIndex + length, maxIndex);
        return from + (Math.Clamp(progress, 0, 1) * (to - from));
    }
}

public static class AsyncTasksExtensions
{
    /// <summary>Ends a registration with the task that it was made for, whatever became of that.</summary>
    public static async Task<T> ThenDispose<T>(this Task<T> task, CancellationTokenRegistration registration)
    {
        using (registration)
        {
            return await task;
        }
    }

    public static async Task<T> ThenDispose<T>(this Task<T> task, CancellationTokenSource? source)
    {
        using (source)
        {
            return await task;
        }
    }
}
