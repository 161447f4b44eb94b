using Velockets.Pools;

namespace Velockets.Tests;

public class PoolTests
{
    [Theory]
    [InlineData(1, 16)]
    [InlineData(16, 16)]
    [InlineData(17, 32)]
    [InlineData(1500, 2048)]
    [InlineData(65536, 65536)]
    [InlineData(65537, 65537)]
    public void ArraysComeInSizeClassesAndAreUsedAgain(int asked, int length)
    {
        var pool = new ArrayPool<byte>();
        var array = pool.Rent(asked);
        Assert.Equal(length, array.Length);
        pool.Return(array);
        Assert.Equal(length <= ArrayPool<byte>.DefaultMaxArrayLength, ReferenceEquals(array, pool.Rent(asked)));
    }

    [Fact]
    public void AnArrayFromElsewhereIsRefused()
    {
        var error = Assert.Throws<ArgumentException>(() => new ArrayPool<byte>().Return(new byte[2000]));
        Assert.StartsWith("BufferNotFromPool", error.Message);
    }

    [Fact]
    public void AQueueKeepsOrderAcrossItsBlocksAndTheNewestWhenNobodyTakes()
    {
        var queue = new ThreadSafeQueue<int>();
        for (var i = 0; i < ThreadSafeQueue<int>.SizeLimit + 40; i++) queue.Add(i);

        Assert.Equal(ThreadSafeQueue<int>.SizeLimit, queue.Count);
        for (var i = 40; i < ThreadSafeQueue<int>.SizeLimit + 40; i++) Assert.Equal(i, queue.Take());

        Assert.False(queue.TryTake(out _));
        queue.Add(7);
        Assert.Equal(7, queue.Take());
    }

    [Fact]
    public async Task EveryItemWakesOneOfTheThreadsThatWait()
    {
        var queue = new ThreadSafeQueue<int>();
        var takers = Enumerable.Range(0, 4).Select(_ => Task.Factory.StartNew(
            () => Enumerable.Range(0, 5000).Sum(_ => queue.Take()), TaskCreationOptions.LongRunning)).ToArray();
        for (var i = 0; i < 20000; i++) queue.Add(1);

        var sums = await Waiting.For(Task.WhenAll(takers));
        Assert.Equal(20000, sums.Sum());
    }
}
