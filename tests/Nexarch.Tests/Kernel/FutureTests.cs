using Nexarch.Common;
using Nexarch.Common.Threading;

namespace Nexarch.Tests.Kernel;

public class FutureTests
{
    [Fact]
    public void ACallbackRunsOnceWhenItMeetsTheCompletionOnAnotherThread()
    {
        const int Waves = 200, Length = 1000;
        var promises = Enumerable.Range(0, Waves * Length).Select(_ => new Promise<int>()).ToArray();
        var calls = new int[promises.Length];
        using var together = new Barrier(2);

        // Each wave is completed from its beginning and awaited from its end: somewhere in the middle both change the same one.
        var completing = new Thread(() =>
        {
            for (var wave = 0; wave < promises.Length; wave += Length)
            {
                together.SignalAndWait();
                for (var index = wave; index < wave + Length; index++) promises[index].Success(index);
            }
        });
        completing.Start();
        for (var wave = 0; wave < promises.Length; wave += Length)
        {
            together.SignalAndWait();
            for (var index = wave + Length - 1; index >= wave; index--)
            {
                var own = index;
                promises[own].Future.OnComplete(
                    Execute.OnLastThread, result => Interlocked.Add(ref calls[own], result.Value == own ? 1 : 99));
            }
        }

        completing.Join();
        Assert.All(calls, count => Assert.Equal(1, count));
    }

    [Fact]
    public async Task ASecondCompletionAndASecondConsumerAreRefused()
    {
        var promise = new Promise<int>();
        promise.Success(1);
        var error = Assert.Throws<FutureException>(() => promise.Fail(new Exception()));
        Assert.Equal("Can't set Future to Fail state because it already in Success state.", error.Message);

        Assert.Equal(1, await promise.Future.ToTask(Execute.OnLastThread));
        error = Assert.Throws<FutureException>(() => promise.Future.MapR(Execute.OnLastThread, value => value));
        Assert.Equal("Can't set Future callback because it already in set.", error.Message);
    }

    [Fact]
    public void EveryFailureOfAChainReachesItsEnd()
    {
        var error = new InvalidOperationException("no");
        var taken = Future.Success(1);
        taken.ToTask(Execute.OnLastThread);
        Future<int>[] failing =
        [
            Future.Fail<int>(error).MapR(Execute.OnLastThread, value => value),
            Future.Success(1).MapR<int>(Execute.OnLastThread, _ => throw error),
            Future.Success(1).MapF<int>(Execute.OnLastThread, _ => throw error),
            Future.Success(1).MapF(Execute.OnLastThread, _ => Future.Fail<int>(error)),
        ];
        Assert.All(failing, future => Assert.Same(error, Outcome(future).Error));
        Assert.IsType<FutureException>(Outcome(Future.Success(1).MapF(Execute.OnLastThread, _ => taken)).Error);
    }

    [Fact]
    public void AConsumersOwnErrorIsNotMistakenForTheChains()
    {
        var promise = new Promise<int>();
        promise.Future.MapR(Execute.OnLastThread, value => value)
            .OnComplete(Execute.OnLastThread, _ => throw new InvalidOperationException("mine"));
        Assert.Equal("mine", Assert.Throws<InvalidOperationException>(() => promise.Success(1)).Message);
    }

    [Fact]
    public void AnErrorOnAnotherThreadIsLoggedAndDoesNotEndTheProcess()
    {
        var log = new RecordedLog();
        Execute.OnNewThread.Action(() => throw new InvalidOperationException("lost on a thread"));
        Execute.OnSystemThreadPool.Action(() => throw new InvalidOperationException("lost in the pool"));
        Waiting.Until(() => log.Text.Contains("lost on a thread") && log.Text.Contains("lost in the pool"));
    }

    [Fact]
    public async Task ACancelledTaskFailsWhatFollowsIt()
    {
        var cancelled = Task.FromCanceled<int>(new CancellationToken(true));
        var error = await Assert.ThrowsAsync<Exception>(() => cancelled.ThenReturn(value => value + 1));
        Assert.Equal("Parent task was cancelled.", error.Message);
    }

    private static Try<T> Outcome<T>(Future<T> future)
    {
        var outcome = default(Try<T>);
        future.OnComplete(Execute.OnLastThread, result => outcome = result);
        return outcome;
    }
}
