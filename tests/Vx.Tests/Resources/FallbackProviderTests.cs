using Engine;
using VX.Common.Engine;
using VX.Common.Responses;
using VX.ResourceSystem;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class FallbackProviderTests : IDisposable
{
    private readonly BundleStage _shipped = new BundleStage().With("common", ("leaf.txt", "green", []), ("stone.txt", "grey", [])).Open();

    public void Dispose() => _shipped.Dispose();

    [Theory]
    [InlineData("leaf.txt", "green")]
    [InlineData("stone.txt", "grey")]
    [InlineData("none.txt", null)]
    public void WhatTheFirstProviderCantLoadComesFromTheSecond(string key, string? expected)
    {
        // The first one knows the leaf, but its bundle is gone; the stone it doesn't know at all.
        var manifest = new ResourceSystemManifest();
        manifest.AssetInfos.Add("leaf.txt", new AssetInfo("leaf.txt"));
        manifest.BundleInfos.Add("gone", new BundleInfo("gone", ["leaf.txt"]) { HashCode = "1" });
        manifest.Initialize();
        using var downloaded = new ManifestResourceProvider(
            new WebClientLoader(1, 1, 1000), _shipped.Cache, new FileCacheFileInfoProvider(), 5, LoadMode.Offline, true, false,
            HashMethod.MD5);
        _shipped.System.Bind(downloaded);
        downloaded.Initialize(manifest);
        var provider = new FallbackAssetProvider(downloaded, _shipped.Provider);

        if (expected is null)
        {
            Assert.Throws<KeyNotFoundException>(() => provider.LoadAsset<TextAsset>(key, new Reader()));
            return;
        }

        var answers = new List<ObjectResponse<TextAsset>>();
        var request = provider.LoadAsset<TextAsset>(key, new Reader(), answers.Add);
        _shipped.StepUntil(() => answers.Count > 0);
        Assert.Equal(expected, Assert.Single(answers).Object!.Text);
        Assert.True(request.IsFinished);
        Assert.True(provider.IsInMemory(key));
        Assert.Equal(expected, provider.LoadAsset<TextAsset>(key, new Reader()).Text);
    }
}
