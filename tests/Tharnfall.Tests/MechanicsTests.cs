using Engine;
using Tharn.Content;
using Workshop;

namespace Tharnfall.Tests;

public sealed class MechanicsTests
{
    /// <summary>With the game's own creatures, every mode on every map comes to its end.</summary>
    [Fact]
    public void TheTestSceneEndsWithoutAnError()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        runtime.Content = ContentFiles.Open(ContentHalf.Physics);
        runtime.Scenes.Load("MechanicsTest");
        for (var frame = 0; frame < 1000 && !Has("MECHANICS TEST FINISHED!"); frame++) runtime.Step(0.05);

        Assert.Empty(log.Errors);
        foreach (var line in (string[])["Testing mode: Conquest...", "Testing mode: Elimination...", "MECHANICS TEST FINISHED!"])
            Assert.True(Has(line), line);
        foreach (var map in runtime.Content.Load<MapDb>("mapdb.asset").Maps)
            Assert.Equal(2, log.Lines.Count(line => line.Text == map.MetaId + " done."));

        bool Has(string text) => log.Lines.Any(line => line.Text == text);
    }
}
