using System.Text;
using System.Text.Json;
using VX.ResourceSystem;

namespace Vx.Tests;

public sealed class ManifestTests
{
    [Theory]
    [InlineData("a", "a b d c")]
    [InlineData("loop", "loop back")]
    [InlineData("self", "self")]
    public void AnAssetBringsWhateverItNeedsOnce(string key, string expected)
    {
        var manifest = Create("a:b,c", "b:d", "c:d", "d:", "loop:back", "back:loop", "self:self");
        Assert.Equal(expected, string.Join(' ', manifest.GetAssetWithDependencies(key).Select(asset => asset.Name)));
    }

    [Fact]
    public void AMissingDependencyAndANameInTwoBundlesAreRefused()
    {
        var manifest = Create("a:B", "b:");
        Assert.StartsWith("Dependency 'B' doesn't have AssetInfo",
            Assert.Throws<KeyNotFoundException>(() => manifest.GetAssetWithDependencies("a")).Message);
        manifest.BundleInfos.Add("other", new BundleInfo("other", ["a"]));
        Assert.Throws<ArgumentException>(manifest.Initialize);
    }

    [Fact]
    public void TheStoredAndTheTrimmedFormBringBackTheSameManifest()
    {
        var manifest = Create("a:b", "b:", "c:a");
        manifest.AssetInfos["b"].GameAssetTypeTag = "picture";
        manifest.SceneInfos.Add("lobby", new SceneInfo("Lobby") { Dependencies = ["c"] });
        manifest.BundleInfos.Add("scenes", new BundleInfo("scenes", ["Lobby"]) { HashCode = "7", Size = 12, MD5 = "abc" });
        manifest.Untrim();
        var expected = JsonSerializer.Serialize(manifest);

        var read = (ResourceSystemManifest)new JSONResourceCreator<ResourceSystemManifest>().Create([0xEF, 0xBB, 0xBF,
            .. Encoding.UTF8.GetBytes(expected)])!;
        read.Initialize();
        Assert.Equal("scenes", read.GetBundleBySceneName("LOBBY").Name);
        Assert.Equal(expected, JsonSerializer.Serialize(read));

        var trimmed =
            JsonSerializer.Deserialize<TrimmedResourceSystemManifest>(JsonSerializer.Serialize(new TrimmedResourceSystemManifest(read)))!;
        Assert.Equal(new Dictionary<int, string> { [1] = "text", [2] = "picture" }, trimmed.GATLastIndex);
        var full = trimmed.GetFullManifest();
        Assert.Equal(["a", "c", "b"], full.AssetInfos.Keys);
        Assert.Equal(("picture", "Lobby", "7"),
            (full.AssetInfos["b"].GameAssetTypeTag, full.SceneInfos["lobby"].Name, full.BundleInfos["scenes"].HashCode));

        read.Trim();
        read.Untrim();
        Assert.Equal(expected, JsonSerializer.Serialize(read));
    }

    private static ResourceSystemManifest Create(params string[] assets)
    {
        var manifest = new ResourceSystemManifest();
        foreach (var asset in assets)
        {
            var (name, needs) = (asset.Split(':')[0], asset.Split(':')[1]);
            manifest.AssetInfos.Add(name,
                new AssetInfo(name)
                {
                    GameAssetTypeTag = "text",
                    Dependencies = [.. needs.Split(',', StringSplitOptions.RemoveEmptyEntries)]
                });
        }

        manifest.BundleInfos.Add("all", new BundleInfo("all", [.. manifest.AssetInfos.Keys]));
        manifest.Initialize();
        return manifest;
    }
}
