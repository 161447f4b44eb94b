/*
 * Offers the null-or-empty test as an extension, callable on null too.
 */
namespace VX.Common.Extensions;

public static class StringExtensions
{
    public static bool IsNullOrEmpty(this string? value) => string.IsNullOrEmpty(value);
}
