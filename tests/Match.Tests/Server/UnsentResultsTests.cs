using Engine;
using Tharn.Server.Meta;

namespace Match.Tests.Server;

public sealed class UnsentResultsTests
{
    [Fact]
    public void AResultThatCannotBeKeptStillGoesOut()
    {
        using var log = EngineLog.Record();
        var file = Path.GetTempFileName();
        var results = new UnsentResults(Path.Combine(file, "results"));
        results.Remove(results.Add("game", [1]));
        Assert.Empty(results.Find());
        Assert.StartsWith("The results of game game can't be kept", Assert.Single(log.Errors));
        File.Delete(file);
    }

    [Fact]
    public void WhatAnOperatorDeletesIsWaitedForNoMore()
    {
        var folder = Directory.CreateTempSubdirectory("results-tests-");
        var results = new UnsentResults(folder.FullName);
        var path = results.Add("game", [1]);
        Assert.Equal((path, true), (Assert.Single(results.Find()), results.HasAny));
        File.Delete(path);
        Assert.Equal((0, false), (results.Find().Count, results.HasAny));
        folder.Delete(recursive: true);
    }
}
