using System.IO.Compression;
using System.Text;
using Engine;
using VX.Common.Engine;
using VX.Common.Utils;
using VX.ResourceSystem;
using CachedFile = VX.ResourceSystem.FileInfo;

namespace Vx.Tests;

[Collection(nameof(CoroutineManager))]
public sealed class FileCacheTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly Runtime _runtime = new();

    public void Dispose()
    {
        _runtime.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void ACacheKnowsItsFilesAgainByTheirNames()
    {
        var cache = Open();
        Add(cache, "bundles/maps/arena", "5d41", "first");
        Add(cache, "bundles/maps/arena", "7a01", "second");
        Assert.Equal([cache.CacheFolder + $"bundles/maps/arena.hashCode=7a01_hash={MD5.CalculateStringMD5("second")}"], Files());

        cache = Open();
        Assert.True(cache.Contains(Describe("bundles/maps/arena", "7a01")));
        Assert.True(cache.Contains(Describe("bundles/maps/arena", "")));
        Assert.False(cache.Contains(Describe("bundles/maps/arena", "5d41")));
        Assert.Equal("7a01", cache.GetCachedVersion(Describe("bundles/maps/arena", "5d41"))!.HashCode);
        Assert.True(cache.Remove(Describe("bundles/maps/arena", "7a01")));
        Assert.Empty(Files());
    }

    [Fact]
    public void AFileThatIsNotWhatItsNameSaysIsDeleted()
    {
        Add(Open(), "bundles/whole", "1", "whole");
        Add(Open(), "bundles/broken", "1", "broken");
        File.AppendAllText(Files().Single(path => path.Contains("broken")), "!");
        foreach (var name in new[] { "half.tmp", "half.hashCode=1.tmp", "stranger" }) File.WriteAllText(_folder[name], "");

        using var log = EngineLog.Record();
        var cache = Open();
        Assert.Contains("has incorrect hash", Assert.Single(log.Errors));
        Assert.True(cache.Contains(Describe("bundles/whole", "1")));
        Assert.False(cache.Contains(Describe("bundles/broken", "1")));
        Assert.Equal(4, Files().Length);
        Assert.Equal(1, cache.Remove(_ => true));
    }

    [Theory]
    [InlineData("../../home/player/.profile", "1")]
    [InlineData("/etc/passwd", "1")]
    [InlineData("..\\..\\autostart", "1")]
    [InlineData("a/../../b", "1")]
    [InlineData("arena", "1/../../../b")]
    public void NamesFromAfarNeverLeadOutOfTheCache(string key, string version)
    {
        var content = new CustomLoadableContent(key, "http://localhost/", version);
        Assert.Throws<ArgumentException>(() => new FileCacheFileInfoProvider().GetFileInfo(content));
        Assert.Throws<ArgumentException>(() => Open().GetCachePath(new CachedFile(key, version, null, null)));
    }

    [Fact]
    public void AStoredFormIsUndoneForReadersAlone()
    {
        var cache = Open(withConverter: true);
        Add(cache, "ui/icon", "1", "picture");
        var stored = File.ReadAllText(Files().Single());
        Assert.Equal("cGljdHVyZQ==", stored);

        cache = Open(withConverter: true);
        Assert.Equal("picture", Read(cache, Describe("ui/icon", "1")));
        Assert.Equal(stored, File.ReadAllText(Files().Single()));
    }

    [Fact]
    public void ShippedFilesStandBeforeDownloadedOnes()
    {
        Directory.CreateDirectory(_folder["shipped"]);
        File.WriteAllText(_folder["shipped/map.hashCode=1"], "shipped");
        File.WriteAllText(_folder["shipped/new.hashCode=2"], "shipped");
        Add(Open("downloads"), "new", "2", "downloaded");
        var cache = FileCacheFactory.CreateReadWriteFileCache(
            _folder["shipped"], _folder["downloads"], static (folder, mode, method) => new FileCache(folder, mode, hashMethod: method));
        cache.Initialize(checkHashes: false);
        Assert.Equal("shipped", Read(cache, Describe("new", "2")));
        Assert.Empty(Directory.GetFiles(_folder["downloads"]));

        Add(cache, "map", "3", "downloaded");
        Assert.Equal("downloaded", Read(cache, Describe("map", "3")));
        Assert.Equal("shipped", Read(cache, Describe("map", "1")));
        Assert.Throws<IOException>(() => cache.ReadFileCache.Add(_folder["shipped/map.hashCode=1"], Describe("x", "1"), external: false));
    }

    [Fact]
    public void AGroupHasAFolderOfItsOwn()
    {
        var cache = FileCacheFactory.CreateCompositeFileCache(_folder["all"], ["maps"], FileCache.FileCacheMode.ReadWrite);
        cache.Initialize(checkHashes: true);
        var map = new CachedFile("arena", "2", null, new() { [CompositeFileCache.GroupKey] = "maps" });
        Add(cache, "arena", "1", "everybody's");
        Assert.False(cache.Contains(map));
        cache.AllowUseDefaultFileCacheVersion = true;
        Assert.Equal("everybody's", Read(cache, map));

        map.HashCode = "2";
        File.WriteAllText(_folder["source"], "the maps'");
        cache.Add(_folder["source"], map, external: false);
        Assert.Equal("the maps'", Read(cache, map));
        Assert.Equal(1, cache.Remove(static cached => cached.GetCustomInfo(CompositeFileCache.GroupKey) == "maps"));
    }

    [Fact]
    public void AnInstalledPackageAndItsPatchAreReadWhereTheyLie()
    {
        Directory.CreateDirectory(_folder["obb"]);
        WriteArchive("obb/main.1.obb", ("assets/bundles/arena.hashCode=1", "old"), ("assets/other", ""));
        WriteArchive("obb/patch.1.obb", ("assets/bundles/arena.hashCode=2", "new"));
        var assets = $"jar:file://{_folder["obb/main.1.obb"]}!/assets";
        var files = PackageArchive.Read(assets, assets + "/");
        Assert.Equal([("bundles/arena", "1", false), ("bundles/arena", "2", true)],
            files.Select(file => (file.FileInfoPath, file.HashCode!, file.IsZipEntry)));
        Assert.Equal("new", File.ReadAllText(_folder["obb/patch.1.obb"], Encoding.Latin1).Substring((int)files[1].Offset, 3));
    }

    private void WriteArchive(string name, params (string Name, string Text)[] files)
    {
        using var archive = ZipFile.Open(_folder[name], ZipArchiveMode.Create);
        foreach (var file in files)
        {
            using var writer = new StreamWriter(archive.CreateEntry(file.Name, CompressionLevel.NoCompression).Open());
            writer.Write(file.Text);
        }
    }

    private static CachedFile Describe(string path, string version) => new(path, version, null, null);

    private string[] Files() => Directory.GetFiles(_folder.Path, "*", SearchOption.AllDirectories);

    private FileCache Open(string folder = "", bool withConverter = false)
    {
        var cache = new FileCache(_folder[folder], FileCache.FileCacheMode.ReadWrite);
        if (withConverter) cache.ConverterController.SetConvertor("UI", new Base64FileConverter());
        cache.Initialize(checkHashes: true);
        return cache;
    }

    private void Add(FileCache cache, string path, string version, string text)
    {
        File.WriteAllText(_folder["source"], text);
        cache.Add(_folder["source"], new CachedFile(path, version, MD5.CalculateStringMD5(text), null), external: false);
    }

    private string Read(FileCache cache, CachedFile file)
    {
        string? text = null;
        cache.LoadData(
            file, static _ => { }, response => text = System.Text.Encoding.UTF8.GetString(response.Object ?? throw response.Error!));
        Waiting.Until(() => text != null, () => _runtime.Step(0.01), awaited: $"{file}");
        return text!;
    }
}
