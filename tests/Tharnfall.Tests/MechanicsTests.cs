using System.Text.RegularExpressions;
using Engine;
using Tharn.Content;
using Workshop;

namespace Tharnfall.Tests;

public sealed partial class MechanicsTests
{
    private const int LongestMatchInTicks = 13_000;

    [GeneratedRegex(@"^(\d+) kills in (\d+) ticks\.$")]
    private static partial Regex Deeds();

    /// <summary>Bots with random creatures of the game's own content, in every mode.</summary>
    [Fact]
    public void EveryMapIsPlayedToItsEndWithKillsAndWithoutAnError()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        runtime.Content = ContentFiles.Open(ContentHalf.Physics);
        runtime.Scenes.Load("MechanicsTest");
        for (var frame = 0; frame < 1000 && !Has("MECHANICS TEST FINISHED!"); frame++) runtime.Step(0.05);

        Assert.Empty(log.Errors);
        foreach (var line in (string[])["Testing mode: Conquest...", "Testing mode: Elimination...", "MECHANICS TEST FINISHED!"])
            Assert.True(Has(line), line);
        var maps = runtime.Content.Load<MapDb>("mapdb.asset").Maps;
        foreach (var map in maps) Assert.Equal(2, log.Lines.Count(line => line.Text == map.MetaId + " done."));
        var matches = log.Lines.Select(line => Deeds().Match(line.Text)).Where(match => match.Success).ToList();
        Assert.Equal(2 * maps.Length, matches.Count);
        Assert.All(matches, match => Assert.True(
            int.Parse(match.Groups[1].Value) > 0 && int.Parse(match.Groups[2].Value) < LongestMatchInTicks, match.Value));

        bool Has(string text) => log.Lines.Any(line => line.Text == text);
    }
}
