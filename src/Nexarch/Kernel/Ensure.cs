/*
 * Checks arguments and conditions, and picks the exception type by the kind of failure. The
 * difference matters to Refusal, which accepts UnmetConditionException from anywhere but
 * ArgumentException only by the assembly that threw it.
 */
using System.Diagnostics.CodeAnalysis;

namespace Nexarch.Common;

/// <summary>Guards for the first lines of constructors and operations: they return their argument or throw.</summary>
public static class Ensure
{
    public static T NotNull<T>([NotNull] T? value, string argName, string? msg = null) where T : class =>
        value ?? throw new ArgumentNullException(argName, msg ?? "Argument can't be null.");

    /// <summary>
    /// Null is checked first and gives ArgumentNullException; an empty collection gives a plain
    /// ArgumentException.
    /// </summary>
    public static IReadOnlyCollection<TValue> NotEmpty<TValue>(
        [NotNull] IReadOnlyCollection<TValue>? collection, string argName, string? msg = null) =>
        NotNull(collection, argName, msg).Count > 0
            ? collection
            : throw new ArgumentException(msg ?? "Collection can't be empty.", argName);

    /// <summary>
    /// Text of white space only is refused too, and accepted text is returned untrimmed.
    /// </summary>
    public static string NotBlank([NotNull] string? str, string argName, string? msg = null) =>
        string.IsNullOrWhiteSpace(str)
            ? throw new ArgumentException(msg ?? "Argument can't be null or empty string.", argName)
            : str;

    /// <summary>
    /// With two arguments the string is the message, not an argument name.
    /// </summary>
    public static void That([DoesNotReturnIf(false)] bool condition, string msg)
    {
        if (!condition) throw new UnmetConditionException(msg);
    }

    public static void That([DoesNotReturnIf(false)] bool condition, string argName, string msg)
    {
        if (!condition) throw new ArgumentException(msg, argName);
    }

    /// <summary>
    /// Zero is refused: 1 passes, 0 and -1 throw.
    /// </summary>
    public static int Positive(int value, string argName, string? msg = null) =>
        value > 0 ? value : throw new ArgumentException(msg ?? "Argument should be greater then zero.", argName);
}
