namespace VX.Common.Extensions;

public static class DateTimeExtensions
{
    /// <summary>Whole seconds since 1970 of a time that is taken as UTC; times that don't fit count as the last that does.</summary>
    public static int GetUnixTimeStamp(this DateTime utcDateTime) =>
        (int)Math.Clamp((utcDateTime - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond, int.MinValue, int.MaxValue);

    public static int GetUnixTimeStamp() => DateTime.UtcNow.GetUnixTimeStamp();
}
