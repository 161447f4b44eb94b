/*
 * Checks that Workers.Run does each job exactly once and returns only when all are done, in rounds
 * of 0 to 40 jobs.
 */
using Tharn.Server;

namespace Match.Tests.Server;

public sealed class WorkersTests
{
    [Fact]
    public void UnderConstantLoadEachRoundIsOverWhenAllItsJobsWereDoneOnce()
    {
        using var workers = new Workers(4);
        var done = new int[40];
        var expected = new int[done.Length];
        for (var round = 0; round < 50000; round++)
        {
            var count = round % (done.Length + 1);
            // The increment has no lock: it relies on one thread per job and on Run returning
            // after the last write.
            workers.Run(count, job => done[job]++);
            for (var job = 0; job < count; job++) expected[job]++;
            Assert.Equal(expected, done);
        }
    }
}
