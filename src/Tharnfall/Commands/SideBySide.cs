using Engine;

namespace Tharnfall.Commands;

/// <summary>Lets several threads play matches at once, each with a runtime of its own.</summary>
internal static class SideBySide
{
    /// <summary>Comes back when all are done.</summary>
    /// <param name="work">Gets the thread's number, from 0.</param>
    public static void Run(int threads, Action<int> work)
    {
        var all = Enumerable.Range(0, threads).Select(number => new Thread(() =>
        {
            using var runtime = new Runtime();
            work(number);
        })).ToList();
        all.ForEach(thread => thread.Start());
        all.ForEach(thread => thread.Join());
    }
}
