namespace Common.Extensions;

public static class ArrayExt
{
    /// <summary>
    /// Searches the first <paramref name="length"/> ascending entries: the index, or the complement of where the value belongs.
    /// </summary>
    public static int BinarySearch(uint[] array, int length, uint value)
    {
        var low = 0;
        var high = length - 1;
        while (low <= high)
        {
            var middle = low + ((high - low) >> 1);
            var found = array[middle];
            if (found == value) return middle;

            if (found < value) low = middle + 1;
            else high = middle - 1;
        }

        return ~low;
    }

    /// <summary>Copies the numbers into the target array, which is replaced only when its length differs.</summary>
    public static void Copy(uint[]? from, ref uint[]? to)
    {
        if (from is null)
        {
            to = null;
            return;
        }

        if (to?.Length != from.Length) to = new uint[from.Length];

        from.CopyTo(to, 0);
    }
}
