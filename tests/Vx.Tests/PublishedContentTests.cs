using System.Text.Json;
using Engine;
using VX.Common.Engine;
using VX.Common.Utils;
using VX.ResourceSystem;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class PublishedContentTests : IDisposable
{
    private readonly FileServer _server = new();
    private readonly TemporaryFolder _folder = new();

    public PublishedContentTests() => Publish(("arena", "sand"), ("sprinter", "fast"));

    private IEnumerable<string> Asked => _server.Requests.Select(request => request.Name.Split('.')[0]);

    public void Dispose()
    {
        _server.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public async Task EachFileComesOnce()
    {
        var progress = new List<float>();
        Assert.Equal("arena=sand sprinter=fast", await Play(progress.Add));
        Assert.NotEmpty(progress);
        Assert.Equal(["bundles/arena", "bundles/sprinter", "newest", "resourcesystemmanifestcontents/RS"], Asked.Order());

        _server.Requests.Clear();
        Assert.Equal("arena=sand sprinter=fast", await Play());
        Assert.Equal(["newest"], Asked);

        // One that was damaged on the disk comes again, as does one that changed.
        _server.Requests.Clear();
        File.AppendAllText(Directory.GetFiles(_folder["cache/current/bundles"], "arena*").Single(), "!");
        Publish(("arena", "sand"), ("sprinter", "faster"), ("brute", "slow"));
        using (EngineLog.Record()) Assert.Equal("arena=sand brute=slow sprinter=faster", await Play());
        Assert.Equal(5, _server.Requests.Count);
        Assert.Equal(3, Directory.GetFiles(_folder["cache/current/bundles"]).Length);
    }

    [Theory]
    [InlineData("no server", "refused")]
    [InlineData("a missing file", "404")]
    [InlineData("a wrong file", "incorrect hash")]
    [InlineData("a name that leads elsewhere", "leads out of the cache")]
    [InlineData("a full disk", "")]
    public async Task WhoCantHaveTheNewestPlaysWithTheOld(string trouble, string word)
    {
        await Play();
        Publish(("arena", "sand"), (trouble == "a name that leads elsewhere" ? "../../../sprinter" : "sprinter", "faster"));
        var changed = "bundles/sprinter.hashCode=" + MD5.CalculateStringMD5("faster");
        if (trouble == "no server") _server.Dispose();
        if (trouble == "a missing file") _server.Files.Remove(changed, out _);
        if (trouble == "a wrong file") _server.Files[changed] = new byte[10];
        if (trouble == "a full disk")
        {
            // As good as full: the place of the new file is taken.
            Directory.Delete(_folder["cache/incoming"], recursive: true);
            File.WriteAllText(_folder["cache/incoming"], "");
        }

        using var log = EngineLog.Record();
        Assert.Equal("arena=sand sprinter=fast", await Play());
        Assert.Contains(log.Lines, line => line.Text.Contains("The newest content can't be brought") && line.Text.Contains(word));

        Directory.Delete(_folder["cache/current"], recursive: true);
        Assert.Contains("is not on this machine", (await Assert.ThrowsAsync<IOException>(() => Play())).Message);
    }

    [Fact]
    public async Task NothingChangesUnderAnotherGame()
    {
        using (await PublishedContent.Open(_server.Address, _folder["cache"], static _ => { }))
        {
            Publish(("arena", "gravel"));
            Assert.Equal("arena=sand sprinter=fast", await Play());
        }

        Assert.Equal("arena=gravel", await Play());
    }

    private async Task<string> Play(OnProgress? onProgress = null)
    {
        using var content = await PublishedContent.Open(_server.Address, _folder["cache"], onProgress ?? (static _ => { }));
        var bundles = Directory.GetFiles(_folder["cache/current/bundles"]).Order();
        return string.Join(' ', bundles.Select(path => $"{Path.GetFileName(path).Split('.')[0]}={File.ReadAllText(path)}"));
    }

    /// <summary>Packs and copies a folder to the server, as an operator would.</summary>
    private void Publish(params (string Name, string Text)[] bundles)
    {
        var manifest = new ResourceSystemManifest();
        foreach (var (name, text) in bundles)
        {
            var version = MD5.CalculateStringMD5(text);
            manifest.BundleInfos.Add(name, new BundleInfo(name, []) { HashCode = version });
            _server.Files[$"bundles/{name}.hashCode={version}"] = System.Text.Encoding.UTF8.GetBytes(text);
        }

        var data = JsonSerializer.SerializeToUtf8Bytes(manifest);
        var packed = _folder["packed"];
        if (Directory.Exists(packed)) Directory.Delete(packed, recursive: true);
        var path = $"resourcesystemmanifestcontents/RS.Manifest.data.hashCode={MD5.CalculateDataMD5(data)}";
        FileTools.WriteAllBytes(Path.Combine(packed, path), data);
        PublishedContent.Announce(packed);
        _server.Files[path] = data;
        _server.Files[PublishedContent.NewestName] = File.ReadAllBytes(Path.Combine(packed, PublishedContent.NewestName));
    }
}
