namespace Nexarch.Domain.Model;

/// <summary>Domain times are in UTC, whatever the value itself says about it.</summary>
internal static class UtcTimes
{
    public static DateTimeOffset AsUtcOffset(this DateTime time) => new(time.Ticks, TimeSpan.Zero);

    public static DateTimeOffset CreatedAtOffset(this ITimeBoundContext context) => context.CreatedAt.AsUtcOffset();
}
