/*
 * Checks that SparePools keeps as many spare pools as were lately out at the same time, and drops
 * the rest only after a while.
 */
using Tharn.Server;
using Tharn.Sim;

namespace Match.Tests.Server;

public sealed class SparePoolsTests
{
    [Fact]
    public void WhatAQuietTimeDoesNotNeedIsGivenUp()
    {
        var spare = new SparePools();
        // ToArray takes all nine before the first goes back; taken lazily, a single one would go
        // round.
        var busiest = Enumerable.Range(0, 9).Select(_ => spare.Get()).ToArray();
        foreach (var pools in busiest) spare.Return(pools);
        spare.Update(1000);
        Assert.Equal(9, spare.Count);

        // Two matches at a time.
        GameState.GameStatePools[] quiet = [spare.Get(), spare.Get()];
        foreach (var pools in quiet) spare.Return(pools);
        spare.Update(1100);
        Assert.Equal(9, spare.Count);
        spare.Update(2000);
        Assert.Equal(2, spare.Count);
    }
}
