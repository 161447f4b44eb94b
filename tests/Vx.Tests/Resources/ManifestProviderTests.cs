using Engine;
using VX.Common.Engine;
using VX.ResourceSystem;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class ManifestProviderTests : IDisposable
{
    private const string Bush = """{ "name": "Bush", "children": [{ "name": "Leaf" }] }""";

    private readonly BundleStage _stage = new BundleStage()
        .With("common", ("leaf.txt", "green", []), ("spare.txt", "", []))
        .With(
            "bushes", ("bush.prefab", Bush, ["leaf.txt"]), ("wild.prefab", """{ "use": "bush.prefab", "name": "Wild" }""", ["bush.prefab"]))
        .With("meadow", ("Meadow.scene", """{ "roots": [{ "use": "bush.prefab" }] }""", ["bush.prefab"]))
        .With("desert", ("Desert.scene", """{ "roots": [{ "name": "Sand" }] }""", ["spare.txt"]))
        .Open();

    private readonly Reader _reader = new();

    private ManifestResourceProvider Provider => _stage.Provider;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void ABundleStaysAsLongAsSomethingInUseNeedsIt()
    {
        SceneObject? bush = null;
        Provider.LoadAsset<SceneObject>("BUSH.prefab", _reader, response => bush = response.Object);
        Assert.Null(bush);
        _stage.StepUntil(() => bush is not null);
        Assert.Equal("bushes common", _stage.OpenBundles);
        Assert.Equal("green", Provider.LoadAsset<TextAsset>("leaf.txt", _reader).Text);

        // From memory it comes at once.
        SceneObject? again = null;
        Provider.LoadAsset<SceneObject>("bush.prefab", _reader, response => again = response.Object);
        Assert.Same(bush, again);

        Assert.Throws<InvalidCastException>(() => Provider.LoadAsset<Animator>("bush.prefab", _reader));
        Provider.Unload("leaf.txt", _reader);
        Assert.Equal("bushes common", _stage.OpenBundles);

        // Who is gone is forgotten, also where somebody else still needs the asset.
        var readers = Provider.AssetMemoryCache.CachedAssets["bush.prefab"].ReferenceInfos;
        foreach (var forget in (Action[])[Provider.UnloadUnused, () => Provider.LoadAsset<SceneObject>("bush.prefab", _reader)])
        {
            var passer = new Reader();
            Provider.LoadAsset<SceneObject>("bush.prefab", passer);
            passer.IsGone = true;
            forget();
            Assert.DoesNotContain(readers, kept => kept.Referrer == passer);
        }

        _reader.IsGone = true;
        Provider.UnloadUnused();
        Assert.Equal("", _stage.OpenBundles);
        Assert.NotSame(bush, Provider.LoadAsset<SceneObject>("bush.prefab", new Reader()));
    }

    [Fact]
    public void ASceneHoldsItsBundlesAndHandsOverWhatTheNextOneNeedsToo()
    {
        var progress = new List<float>();
        VX.ResourceSystem.LoadedScene? meadow = null;
        Provider.LoadScene("MEADOW", response => meadow = response.Object, progress.Add);
        _stage.StepUntil(() => meadow is not null);
        Assert.Equal("bushes common meadow", _stage.OpenBundles);
        Assert.Equal("Leaf", meadow!.Scene.Roots[0].Transform.Children[0].Name);
        Assert.Equal(progress.Order(), progress);
        Assert.Equal(1, progress[^1], 0.001f);

        var wild = Provider.LoadScene("meadow");
        Assert.Same(wild, Provider.SceneManager.CurrentScene);
        Assert.False(meadow.Scene.IsLoaded);
        var desert = Provider.LoadScene("Desert");
        Assert.Equal("common desert", _stage.OpenBundles);
        Provider.UnloadScene(desert);
        Provider.UnloadUnused();
        Assert.Equal("", _stage.OpenBundles);
    }

    [Fact]
    public void WhatIsMissingIsAnError()
    {
        Assert.Throws<KeyNotFoundException>(() => Provider.LoadAsset<SceneObject>("tree.prefab", _reader));
        Assert.Throws<ArgumentNullException>(() => Provider.LoadAsset<SceneObject>("bush.prefab", new Reader { IsGone = true }));
        File.Delete(_stage.Cache.GetCachePath(new VX.ResourceSystem.FileInfo(Path.Combine("bundles", "common"), "1", "", null)));

        string? error = null;
        Provider.LoadAssets<SceneObject>(["bush.prefab", "wild.prefab"], _reader, response => error = response.Error?.Message);
        _stage.StepUntil(() => error is not null);
        Assert.StartsWith("Failed to load assets: ", error);
        Assert.Equal(0, _stage.System.ActiveRequestsCount);
    }

    [Fact]
    public void AnInstanceKeepsItsTemplate()
    {
        var bush = Provider.InstantiatePrefab("bush.prefab");
        Provider.UnloadUnused();
        Assert.True(Provider.IsInMemory("bush.prefab"));
        bush.DestroyNow();
        Provider.UnloadUnused();
        Assert.False(Provider.IsInMemory("bush.prefab"));
    }
}
