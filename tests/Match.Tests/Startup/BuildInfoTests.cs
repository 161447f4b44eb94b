/*
 * Checks how build information and the hub of prefabs are read from content. TextSource holds the
 * texts in memory, and each test fills in what it needs before loading. BuildInfo.Load gives null
 * for a missing text, while BuildInfoProvider falls back to defaults.
 */
using Engine;
using Tharn.Content;
using Tharn.Startup;

namespace Match.Tests.Startup;

public sealed class BuildInfoTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly TextSource _files = new();
    private readonly LogRecorder _log = EngineLog.Record();

    public void Dispose()
    {
        _log.Dispose();
        _runtime.Dispose();
    }

    /// <summary>
    /// Makes a new library at each use, so a text added or changed in the middle of a test is seen
    /// by the next load.
    /// </summary>
    private ContentLibrary Content => new(new TypeCatalog(typeof(CommonPrefabHub).Assembly), _files);

    [Fact]
    public void TheTextIsReadWhateverItsLetterCase()
    {
        // "commit" and "buildNumber" differ from the property names only in their case.
        _files["BuildInfo.json"] = """
            { "commit": "abc", "BranchName": "main", "BuildTime": "2026-02-03T04:05:06Z", "buildNumber": 7, "GlobalBuildNumber": 70, "TeamcityConfigName": "ci" }
            """;
        var info = BuildInfo.Load(Content)!;
        Assert.Equal(
            ("abc", 7u, 70u, "ci", 2026),
            (info.Commit, info.BuildNumber, info.GlobalBuildNumber, info.TeamcityConfigName, info.BuildTime.Year));
    }

    [Fact]
    public void AMissingTextIsALineForTheRecordAndNothingForTheProvider()
    {
        Assert.Null(BuildInfo.Load(Content));
        // Read before the providers are made, so that the one line is surely from Load.
        Assert.Equal("BuildInfo file not found in Resources folder!", _log.Errors.Single());
        Assert.Equal(("", LaunchSettings.EnvironmentType.Stage),
            (new BuildInfoProvider(Content).BuildId, new BuildInfoProvider(Content).EnvType));

        // The BuildID is a number here but comes out as the text "12".
        _files["BuildInfo.json"] = """{ "BranchName": "main", "Commit": "abc", "BuildID": 12 }""";
        var provider = new BuildInfoProvider(Content);
        Assert.Equal(("main", "abc", "12", false),
            (provider.BranchName, provider.Commit, provider.BuildId, provider.HasEnvironmentOverride));
    }

    [Fact]
    public void TheHubOfTemplatesIsLoadedOnceReady()
    {
        // The hub names its camera by path, so both texts have to be there before Initialize.
        _files["commonprefabhub.prefab"] = """{ "components": [ { "type": "CommonPrefabHub", "BattleCamera": "camera.prefab" } ] }""";
        _files["camera.prefab"] = """{ "components": [ { "type": "Camera" } ] }""";
        using var prefabs = new PrefabsProvider(new DirectResourceProvider(Content, _runtime));
        prefabs.Initialize(false);
        // The hub and its camera have to be there still after another scene is opened in Single
        // mode.
        _runtime.Scenes.Open("next", [], SceneLoadMode.Single);
        Assert.NotNull(prefabs.CommonPrefabHub!.BattleCamera!.GetComponent<Camera>());
        // The task is complete at once: the camera came with the hub, and nobody has to wait for
        // it.
        Assert.True(prefabs.GetPrefabTask("camera.prefab", prefabs.CommonPrefabHub.SceneObject).IsCompletedSuccessfully);
    }
}
