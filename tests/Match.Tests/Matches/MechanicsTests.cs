using Engine;
using Tharn.Content;

namespace Match.Tests.Matches;

public sealed class MechanicsTests
{
    /// <summary>With the game's own creatures, every mode on every map comes to its end.</summary>
    [Fact]
    public void The_test_scene_plays_everything_without_an_error()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        runtime.Content = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        runtime.Scenes.Load("MechanicsTest");
        for (var frame = 0; frame < 1000 && !Has("MECHANICS TEST FINISHED!"); frame++) runtime.Step(0.05);

        Assert.True(Has("Testing mode: Conquest..."));
        Assert.True(Has("Testing mode: Elimination..."));
        Assert.Equal(2, log.Lines.Count(line => line.Text == "Map01 done."));
        Assert.True(Has("MECHANICS TEST FINISHED!"));
        Assert.Empty(log.Errors);

        bool Has(string text) => log.Lines.Any(line => line.Text == text);
    }
}
