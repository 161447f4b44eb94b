using System.Diagnostics;

namespace Workshop;

/// <summary>Nothing can be grown from a description; what a build throws names the file.</summary>
public sealed class DescriptionException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>
    /// Puts the file before whatever went wrong. A text that reads well may still ask the impossible, such as a hip beyond the end of the
    /// trunk; then the name of the generator that gave up is the best hint at the place.
    /// </summary>
    internal static DescriptionException In(string file, Exception fault)
    {
        if (fault is DescriptionException mistake)
            return mistake.Message.StartsWith(file, StringComparison.Ordinal) ? mistake : new($"{file}: {fault.Message}", fault);
        var cause = fault.GetBaseException();
        var generator = new StackTrace(cause).GetFrames().Select(frame => frame.GetMethod()?.DeclaringType)
            .FirstOrDefault(type => type is { Namespace: nameof(Workshop), IsNested: false });
        return new DescriptionException($"{file}: {generator?.Name} can't work with it: {cause.Message}", fault);
    }
}
