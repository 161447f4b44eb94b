namespace Nexarch.Common;

/// <summary>Source of random integers; tests pass one of their own to make draws repeatable.</summary>
public interface IRandom
{
    /// <summary>Returns a number that is at least <paramref name="from"/> and less than <paramref name="to"/>.</summary>
    int Next(int from = 0, int to = int.MaxValue);
}

/// <summary>The process-wide random source; any thread may draw from it.</summary>
public sealed class SystemRandom : IRandom
{
    public static readonly IRandom Instance = new SystemRandom();

    private SystemRandom()
    {
    }

    public int Next(int from = 0, int to = int.MaxValue) => Random.Shared.Next(from, to);
}
