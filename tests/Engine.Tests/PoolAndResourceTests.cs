namespace Engine.Tests;

public sealed class PoolAndResourceTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly TextSource _files = new();
    private readonly LogRecorder _log = EngineLog.Record();

    public void Dispose()
    {
        _log.Dispose();
        _runtime.Dispose();
    }

    private DirectResourceProvider Provider() => new(new ContentLibrary(new TypeCatalog(), _files), _runtime);

    [Fact]
    public void APoolReusesTheLastReturnedAndSkipsDestroyedCopies()
    {
        var template = SceneObject.CreateTemplate("label").AddComponent<Text>();
        var pool = new ComponentPool<Text>(template, 2, true, null);
        var (first, second) = (pool.Get(), pool.Get());
        pool.Return(second);
        pool.Return(first);
        Assert.False(first.SceneObject.Active);
        first.SceneObject.DestroyNow();
        var again = pool.Get();
        Assert.Same(second, again);
        Assert.True(again.SceneObject.Active);
        pool.Return(first);
        Assert.Equal(["Pooled component 'Engine.Text' was destroyed in outer scope.",
            "Can't return destroyed component 'Engine.Text' to the pool"],
            _log.Lines.Select(line => line.Text));
    }

    [Fact]
    public void APoolWhoseTemplateStillLoadsRefusesService()
    {
        var loading = new TaskCompletionSource<SceneObject?>();
        using var pool = new AsyncComponentPool<Text>(loading.Task, 1, true, null);
        Assert.Null(pool.Get());
        Assert.Equal("You can't use this pool while it is not ready", _log.Errors.Single());
        var template = SceneObject.CreateTemplate("label");
        template.AddComponent<Text>();
        loading.SetResult(template);
        _runtime.Step(0.1);
        Assert.NotNull(pool.Get());
    }

    [Fact]
    public void TheDirectProviderServesByNameAndLogsWhatIsMissing()
    {
        _files["Hub.prefab"] = """{ "components": [ { "type": "Text", "value": "hello" } ] }""";
        var provider = Provider();
        var referrer = new SceneObject("referrer");
        Assert.Equal("hello", provider.GetAsset<Text>("hub.prefab", referrer)!.Value);
        Assert.Equal("Hub", provider.GetPrefabAsync("HUB.prefab", referrer)!.Result!.Name);
        Assert.Empty(_log.Lines);
        Assert.Equal(AsyncResultType.Error, provider.GetPrefabAsync("none.prefab", referrer)!.AsyncResultType);
        Assert.Contains("none.prefab: there is no such file", _log.Errors.Single());
        referrer.DestroyNow();
        Assert.Null(provider.GetPrefabAsync("hub.prefab", referrer));
        Assert.Equal("Error to create refferer with id = hub.prefab", _log.Errors.Last());
    }

    [Fact]
    public void ASceneWaitsForItsActivationAndReplacesTheOthers()
    {
        _files["Lobby.scene"] = """{ "roots": [ { "name": "Floor" } ] }""";
        var provider = Provider();
        var old = new SceneObject("old");
        var kept = new SceneObject("kept");
        kept.KeepAcrossScenes();
        LoadedScene? loaded = null;
        var load = provider.LoadSceneAsync("lobby", SceneLoadMode.Single, (scene, _) => loaded = scene);
        load.AllowsActivation = false;
        for (var frame = 0; frame < 3; frame++) _runtime.Step(0.1);
        Assert.Equal((false, false, 0.9f), (load.IsDone, old.IsDestroyed, load.Progress));
        load.AllowsActivation = true;
        _runtime.Step(0.1);
        Assert.Equal((true, false, "Floor"), (old.IsDestroyed, kept.IsDestroyed, loaded!.Scene.Roots.Single().Name));
        Assert.Same(_runtime.Scenes.Active, loaded.Scene);

        Exception? failure = null;
        provider.LoadSceneAsync("nowhere", SceneLoadMode.Single, (_, error) => failure = error);
        _runtime.Step(0.1);
        Assert.Contains("nowhere.scene", failure!.Message);
        Assert.False(loaded.Scene.IsDestroyed);
    }

    [Theory]
    [InlineData("https://example.org/news?id=3", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("calc.exe", false)]
    [InlineData("javascript:alert(1)", false)]
    public void OnlyWebAddressesAreOpened(string address, bool isOpened) => Assert.Equal(isOpened, _runtime.OpenAddress(address));

    public sealed class Inner : Component
    {
        public Text? Label;
        public Button? Buy;
    }

    public sealed class Outer : Component
    {
        [Authored] private Inner? _inner = null;
        public List<Image?> Stars = [];
        public Graphic? Frame;
        public Outer? Other;

        public bool IsWired => _inner is { Label: not null, Buy: not null } && Stars is [not null] && Frame is not null && Other is null;
    }

    [Fact]
    public void ASkeletonLoadsWithAllItsPartsWired()
    {
        var types = new TypeCatalog(typeof(PoolAndResourceTests).Assembly);
        _files["outer.prefab"] = new SkeletonWriter(types).Write(typeof(Outer));
        Assert.True(new ContentLibrary(types, _files).Load<Outer>("outer.prefab").IsWired);
    }
}
