using Engine;
using VX.Common.Engine;
using VX.ResourceSystem;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class AssetsLoaderTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly Runtime _runtime = new() { Content = new ContentLibrary(new TypeCatalog()) };
    private readonly ReferenceInfo _reference = new(GameObjectReferrer.Create(new SceneObject("Reader")), "");

    public void Dispose()
    {
        _runtime.Dispose();
        _folder.Dispose();
    }

    /// <summary>One that is told of no end would stop after the first.</summary>
    [Fact]
    public void ACacheLeavesItsLoadsToTheLoaderThatItIsGiven()
    {
        CoroutineManager.Initialize();
        AssetBundle.Write(_folder["words"], [("a.txt", "one"u8.ToArray()), ("b.txt", "two"u8.ToArray())]);
        var bundle = AssetBundle.LoadFromFile(_folder["words"])!;
        var cache = new BundlesAssetMemoryCache(1, new AssetsFromBundleLoader());
        var told = new List<string>();
        foreach (var name in (string[])["a.txt", "b.txt", "c.txt"])
        {
            cache.LoadAssets<TextAsset>(
                name, new Dictionary<string, AssetBundle> { [name] = bundle }, _reference, progress => told.Add($"{name} {progress}"),
                response => told.Add(
                    response.Object is { } loaded ? ((TextAsset)loaded[name]!).Text : response.Error!.Message.Split('\n')[0]));
        }

        for (var frame = 0; frame < 12; frame++) _runtime.Step(0.01);
        Assert.Equal(
            [
                "a.txt 0", "a.txt 1", "one", "b.txt 0", "b.txt 1", "two", "c.txt 0", "c.txt 1",
                "Can't load asset 'c.txt': 'c.txt' can't be loaded from bundle 'words'.",
            ],
            told);
    }
}
