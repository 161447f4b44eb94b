/*
 * Checks how UnsentResults keeps match results until the backend has them. Add stores a result and
 * returns its path, which is the key for Read, Refuse, IsDue and Remove. Find lists what is left,
 * and also brings memory and disk into line: it writes what couldn't be written before and forgets
 * what was deleted.
 */
using Engine;
using Tharn.Server.Meta;

namespace Match.Tests.Server;

public sealed class UnsentResultsTests
{
    /// <summary>As on a full disk, which the backend has too: it takes nothing before there is room.</summary>
    [Fact]
    public async Task AResultThatCannotBeKeptWaitsInMemory()
    {
        using var log = EngineLog.Record();
        using var folder = new TemporaryFolder();
        var file = folder["file"];
        File.WriteAllText(file, "");
        // A folder can't be made below a plain file, so writing fails on each platform.
        var results = new UnsentResults(Path.Combine(file, "results"));
        var path = results.Add("game", [1]);
        Assert.StartsWith("The results of game game can't be kept", Assert.Single(log.Errors));
        // The path was never on disk, but the result is still in memory and so not gone.
        results.ForgetIfGone(path);
        Assert.Equal([path], results.Find());
        Assert.Equal([1], await results.Read(path));

        File.Delete(file);
        // With the obstacle away, Find writes the result to the path it was promised.
        Assert.Equal([path], results.Find());
        Assert.Equal([1], await File.ReadAllBytesAsync(path));
        results.Remove(path);
        Assert.Empty(results.Find());
    }

    /// <summary>Whoever updates a server waits until nothing is on its way.</summary>
    [Fact]
    public void WhatIsRefusedOrDeletedIsWaitedForNoMore()
    {
        using var folder = new TemporaryFolder();
        var results = new UnsentResults(folder.Path);
        var (path, other) = (results.Add("game", [1]), results.Add("other", [1]));
        // True for the first refusal only; the second one below returns false and just moves the
        // time.
        Assert.True(results.Refuse(path, askAgainS: 10));
        // HasAny leaves out refused results, so here it is true because of the other one.
        Assert.Equal((true, 1), (results.HasAny, results.RefusedCount));
        results.Remove(other);
        Assert.False(results.HasAny);

        Assert.Equal((false, true), (results.IsDue(path, 9), results.IsDue(path, 10)));
        Assert.False(results.Refuse(path, askAgainS: 20));
        Assert.Equal(path, Assert.Single(results.Find()));
        File.Delete(path);
        // The tuple is evaluated from left to right, so Find notices the deletion before the
        // counts are read.
        Assert.Equal((0, 0, false), (results.Find().Count, results.RefusedCount, results.HasAny));
    }
}
