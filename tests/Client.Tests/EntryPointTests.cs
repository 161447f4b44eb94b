/*
 * Runs the entry controller in a bare runtime and checks that it loads the COPPA scene once within
 * five steps. The resource provider comes from a static factory, which is set before the component
 * is added.
 */
using Client.Startup;
using Engine;

namespace Client.Tests;

[Collection(nameof(EntryPointSceneController))]
public sealed class EntryPointTests
{
    [Fact]
    public void TheStartSceneMovesOnToTheAgeCheckOnce()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var files = new TextSource { ["COPPA.scene"] = """{ "roots": [ { "name": "Question" } ] }""" };
        // The type catalog can stay empty because the scene text names no components.
        EntryPointSceneController.CreateResourceProvider = _ =>
            new DirectResourceProvider(new ContentLibrary(new TypeCatalog(), files), runtime);
        var entry = new SceneObject("Entry").AddComponent<EntryPointSceneController>();
        // Even where it outlives its scene, it asks but once.
        entry.SceneObject.KeepAcrossScenes();
        for (var frame = 0; frame < 5; frame++) runtime.Step(0.1);
        Assert.Equal("Question", runtime.Scenes.Active.Roots.Single().Name);
        Assert.Single(log.Lines, line => line.Text == "[EntryPointSceneController] StartScene 'COPPA' loaded");
    }
}
