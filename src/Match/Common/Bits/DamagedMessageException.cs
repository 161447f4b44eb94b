using System.Diagnostics.CodeAnalysis;

namespace Common.Packer;

/// <summary>
/// A received message ends too early or contradicts itself. Catch it where messages of a peer are read: it may be somebody else's.
/// </summary>
public sealed class DamagedMessageException(string message) : Exception(message)
{
    public static void ThrowIf([DoesNotReturnIf(true)] bool damaged, string message)
    {
        if (damaged) throw new DamagedMessageException(message);
    }
}
