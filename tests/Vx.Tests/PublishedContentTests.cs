using System.Text;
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

    /// <summary>What the manifest says of each bundle, where that is not true.</summary>
    private long? _size;

    private bool _isForeign;

    private ContentLanguage? _written = new("today's", 20);
    private ContentLanguage _read = new("today's", 21);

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
        var progress = new ContentProgress();
        Assert.Equal("arena=sand sprinter=fast", await Play(progress));
        Assert.Equal(1, progress.Share);
        Assert.Equal(["bundles/arena", "bundles/sprinter", "latest", "resourcesystemmanifestcontents/RS"], Asked.Order());

        _server.Requests.Clear();
        Assert.Equal("arena=sand sprinter=fast", await Play());
        Assert.Equal(["latest"], Asked);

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
    [InlineData("an endless file", "is longer than 6 bytes")]
    [InlineData("an endless version", "is longer than 4096 bytes")]
    [InlineData("another game", "another game")]
    [InlineData("a name that leads elsewhere", "leads out of the cache")]
    [InlineData("a full disk", "")]
    [InlineData("too little room", "The disk lacks")]
    public async Task WhoCantHaveTheNewestPlaysWithTheOld(string trouble, string word)
    {
        await Play();
        _size = trouble == "too little room" ? long.MaxValue / 4 : null;
        _isForeign = trouble == "another game";
        Publish(("arena", "sand"), (trouble == "a name that leads elsewhere" ? "../../../sprinter" : "sprinter", "faster"));
        var changed = "bundles/sprinter.hashCode=" + MD5.CalculateStringMD5("faster");
        if (trouble == "no server") _server.Dispose();
        if (trouble == "a missing file") _server.Files.Remove(changed, out _);
        if (trouble == "a wrong file") _server.Files[changed] = new byte[6];
        if (trouble == "an endless file") _server.Endless = changed;
        if (trouble == "an endless version") _server.Endless = PublishedContent.NewestName;
        if (trouble == "a full disk")
        {
            // As good as full: the place of the new file is taken.
            File.WriteAllText(_folder["cache/incoming"], "");
        }

        using var log = EngineLog.Record();
        Assert.Equal("arena=sand sprinter=fast", await Play());
        Assert.Contains(log.Lines, line => line.Text.Contains("The newest content can't be brought") && line.Text.Contains(word));

        Directory.Delete(_folder["cache/current"], recursive: true);
        Assert.Contains("is not on this machine", (await Assert.ThrowsAsync<IOException>(() => Play())).Message);
    }

    [Theory]
    [InlineData("last year's", 10, "for an older version")]
    [InlineData("next year's", 30, "for a newer version")]
    [InlineData(null, 0, "for an older version")]
    public async Task ContentForAnotherVersionOfTheProgramIsNeitherChosenNorOffered(string? words, int build, string word)
    {
        // It lies here since the program was another one, and the server has nothing else.
        var own = _read;
        _written = words is null ? null : new(words, build);
        Publish(("arena", "strange"));
        if (words is not null)
        {
            _read = _written!;
            Assert.Equal("arena=strange", await Play());
            _read = own;
        }

        var progress = new ContentProgress();
        using (EngineLog.Record())
            Assert.Contains(word, (await Assert.ThrowsAsync<IOException>(() => Play(progress))).Message);
        Assert.False(progress.MayPlay);

        _written = own;
        Publish(("arena", "sand"));
        Assert.Equal("arena=sand", await Play());
        _written = new("next year's", 30);
        Publish(("arena", "strange"));
        using var log = EngineLog.Record();
        Assert.Equal("arena=sand", await Play());
        Assert.Contains(log.Lines, line => line.Text.Contains("for a newer version"));
    }

    [Fact]
    public async Task NothingChangesUnderAnotherGame()
    {
        using (await Open())
        {
            Publish(("arena", "gravel"));
            Assert.Equal("arena=sand sprinter=fast", await Play());
        }

        Assert.Equal("arena=gravel", await Play());
    }

    [Fact]
    public async Task WhatCameWithTheProgramIsNotDownloaded()
    {
        Directory.Move(_folder["packed"], _folder["shipped"]);
        Assert.Equal("arena=sand sprinter=fast", await Play());
        Assert.Equal(["latest"], Asked);

        // A correction brings itself alone, and holds without a server too.
        _server.Requests.Clear();
        Publish(("arena", "sand"), ("sprinter", "faster"));
        Assert.Equal("arena=sand sprinter=faster", await Play());
        Assert.Equal(["bundles/sprinter", "latest", "resourcesystemmanifestcontents/RS"], Asked.Order());
        var newest = _server.Files[PublishedContent.NewestName];
        _server.Files.Remove(PublishedContent.NewestName, out _);
        using (EngineLog.Record()) Assert.Equal("arena=sand sprinter=faster", await Play());

        // The operator takes it back: what came with the program is the newest again.
        _server.Requests.Clear();
        _server.Files[PublishedContent.NewestName] = File.ReadAllBytes(_folder["shipped/" + PublishedContent.NewestName]);
        Assert.Equal("arena=sand sprinter=fast", await Play());
        Assert.Equal(["latest"], Asked);
        _server.Files[PublishedContent.NewestName] = newest;
        Assert.Equal("arena=sand sprinter=faster", await Play());
    }

    [Fact]
    public async Task WhoDoesNotWantToWaitPlaysWithTheOldAndGoesOnNextTime()
    {
        await Play();
        Publish(("arena", "sand"), ("sprinter", new string('f', 100_000)));
        _server.SilentAbove = 10_000;
        var progress = new ContentProgress();
        var opening = Open(progress);
        await Waiting.UntilAsync(() => progress is { MayPlay: true, Share: > 0 });
        progress.PlayNow();
        Assert.Equal("arena=sand sprinter=fast", await Play(opening));
        Assert.NotEmpty(Directory.GetFiles(_folder["cache/incoming"], "*_part_0*", SearchOption.AllDirectories));

        _server.SilentAbove = int.MaxValue;
        Assert.StartsWith("arena=sand sprinter=fff", await Play());
        Assert.Contains(_server.Requests, request => request.From > 0);
    }

    private Task<PublishedContent> Open(ContentProgress? progress = null) =>
        PublishedContent.Open(_server.Address, _folder["cache"], _folder["shipped"], "heart.asset", _read, progress ?? new());

    private Task<string> Play(ContentProgress? progress = null) => Play(Open(progress));

    private static async Task<string> Play(Task<PublishedContent> opening)
    {
        using var content = await opening;
        return string.Join(' ',
            content.Bundles.Select(path => $"{Path.GetFileName(path).Split('.')[0]}={File.ReadAllText(path)}").Order());
    }

    /// <summary>Packs and copies a folder to the server, as an operator would.</summary>
    private void Publish(params (string Name, string Text)[] bundles)
    {
        var manifest = new ResourceSystemManifest { Language = _written };
        if (!_isForeign) manifest.AssetInfos.Add("heart.asset", new AssetInfo("heart.asset"));
        foreach (var (name, text) in bundles)
        {
            var version = MD5.CalculateStringMD5(text);
            manifest.BundleInfos.Add(name, new BundleInfo(name, []) { HashCode = version, Size = _size ?? text.Length });
            _server.Files[$"bundles/{name}.hashCode={version}"] = Encoding.UTF8.GetBytes(text);
        }

        var data = JsonSerializer.SerializeToUtf8Bytes(manifest);
        var packed = _folder["packed"];
        if (Directory.Exists(packed)) Directory.Delete(packed, recursive: true);
        foreach (var (name, text) in bundles.Where(bundle => !bundle.Name.Contains('.')))
        {
            var file = $"bundles/{name}.hashCode={MD5.CalculateStringMD5(text)}";
            FileTools.WriteAllBytes(Path.Combine(packed, file), Encoding.UTF8.GetBytes(text));
        }

        var path = $"resourcesystemmanifestcontents/RS.Manifest.data.hashCode={MD5.CalculateDataMD5(data)}";
        FileTools.WriteAllBytes(Path.Combine(packed, path), data);
        PublishedContent.Announce(packed);
        _server.Files[path] = data;
        _server.Files[PublishedContent.NewestName] = File.ReadAllBytes(Path.Combine(packed, PublishedContent.NewestName));
    }
}
