namespace Velockets;

/// <summary>
/// Which of the last 32,768 numbers of a wrapping counter have come. What is sent again arrives thousands of datagrams later on a fast
/// line, and is still known.
/// </summary>
internal sealed class ReceivedNumbers
{
    private const int Window = 32768;
    private const int WordBits = 64;

    /// <summary>One bit for each number; those outside the window are clear. Made when the peer sends something.</summary>
    private ulong[]? _bits;
    private int _newest = -1;

    public bool Contains(ushort number) => _bits != null && (_bits[number / WordBits] & Bit(number)) != 0;

    public void Add(ushort number)
    {
        _bits ??= new ulong[(ushort.MaxValue + 1) / WordBits];
        var ahead = _newest < 0 ? 0 : (ushort)(number - _newest);
        if (ahead < Window)
        {
            Forget(_newest + Window + 1, ahead);
            _newest = number;
        }
        else if (ahead == Window)
        {
            return;
        }

        _bits[number / WordBits] |= Bit(number);
    }

    public void Clear()
    {
        if (_bits != null) Array.Clear(_bits);

        _newest = -1;
    }

    private static ulong Bit(int number) => 1UL << (number % WordBits);

    private void Forget(int first, int count)
    {
        while (count > 0)
        {
            var number = (ushort)first;
            var part = Math.Min(count, WordBits - (number % WordBits));
            _bits![number / WordBits] &= ~((part == WordBits ? ulong.MaxValue : (1UL << part) - 1) << (number % WordBits));
            first += part;
            count -= part;
        }
    }
}
