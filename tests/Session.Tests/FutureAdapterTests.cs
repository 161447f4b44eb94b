using Engine;
using Nexarch.Common.Threading;
using Session.Results;

namespace Session.Tests;

public sealed class FutureAdapterTests
{
    [Fact]
    public void AResultFollowsItsFuture()
    {
        var (good, bad) = (new Promise<int>(), new Promise<int>());
        var (value, failure) = (new FutureAdapter<int>(good.Future), new FutureAdapter<int>(bad.Future));
        Assert.Equal((AsyncResultType.InProgress, null), (value.AsyncResultType, value.Exception));
        good.Success(7);
        bad.Fail(new InvalidOperationException("no"));
        Assert.Equal((AsyncResultType.Complete, 7), (value.AsyncResultType, value.Result));
        Assert.Equal((AsyncResultType.Error, "no", 0), (failure.AsyncResultType, failure.Exception?.Message, failure.Result));
    }
}
