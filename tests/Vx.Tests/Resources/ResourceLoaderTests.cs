using Engine;
using VX.ResourceSystem;
using FileInfo = VX.ResourceSystem.FileInfo;

namespace Vx.Tests;

public sealed class ResourceLoaderTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly Shelf _shelf;
    private readonly ResourceLoader _loader;
    private readonly List<string> _answers = [];

    public ResourceLoaderTests()
    {
        _shelf = new Shelf(_folder.Path);
        _loader = new ResourceLoader(_shelf, _shelf, _shelf, HashMethod.FileSize);
    }

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void AllWhoAskForTheSameWaitForOneDownloadAndOneRead()
    {
        var progress = new List<float>();
        Load(Content(), progress: progress.Add);
        Load(Content());
        Assert.Throws<ArgumentException>(() => _loader.LoadBundle(Content(), LoadMode.Online, static _ => { }, static _ => { }));
        _shelf.Downloads.Single().Process();
        Assert.Equal(["abc", "abc"], _answers);
        Assert.Equal([0.4f, 0.8f, 1f], progress);

        Load(Content(), LoadMode.Offline);
        Assert.Equal((1, 3), (_shelf.Downloads.Count, _answers.Count));
        Assert.Equal("LoadRequests: 0; DownloadRequests: 0", _loader.ToString());
    }

    [Theory]
    [InlineData("3", null, "abc")]
    [InlineData("4", "900150983cd24fb0d6963f7d28e17f72", "abc")]
    [InlineData("4", null,
        "The downloaded file from url 'http://host/a' has an incorrect hash. Current: '3'; Required: '4'; HashMethod: 'FileSize'.")]
    [InlineData("3", "900150983CD24FB0D6963F7D28E17F72",
        "*'900150983cd24fb0d6963f7d28e17f72'; Required: '900150983CD24FB0D6963F7D28E17F72'; HashMethod: 'MD5'.")]
    public void AFileIsCheckedBeforeItIsKept(string hash, string? md5, string expected)
    {
        var content = Content();
        (content.Hash, content.MD5) = (hash, md5);
        Load(content);
        _shelf.Downloads.Single().Process();
        if (expected.StartsWith('*')) Assert.EndsWith(expected[1..], Assert.Single(_answers));
        else Assert.Equal(expected, Assert.Single(_answers));
    }

    [Fact]
    public void WhateverGoesWrongIsAnsweredAndTheNextOneTriesAgain()
    {
        Load(Content(), LoadMode.Offline);
        Assert.Equal("Requested content 'a' with hash '1' not found in cache in Offline mode", _answers.Single());
        // No request outlives a start that failed.
        Load(Content("../a"));
        Assert.EndsWith($"leads out of '{_folder.Path}'.", _answers[^1]);
        _shelf.IsBroken = true;
        Load(Content());
        _shelf.IsBroken = false;
        Load(Content());
        _shelf.Downloads.Single().Process();
        Assert.Equal(["broken", "abc"], _answers[2..]);
        Assert.Equal("LoadRequests: 0; DownloadRequests: 0", _loader.ToString());
    }

    private static CustomLoadableContent Content(string key = "a") => new(key, "http://host/a", "1");

    private void Load(LoadableContent content, LoadMode mode = LoadMode.Online, OnProgress? progress = null) => _loader.LoadData(
        content, mode, progress ?? (static _ => { }),
        response => _answers.Add(response.Error?.Message ?? System.Text.Encoding.UTF8.GetString(response.Object!)));

    /// <summary>A cache that answers at once, and a network that waits until the test lets it go on.</summary>
    private sealed class Shelf(string folder) : IFileCache, IFileLoader, IFileCacheFileInfoProvider
    {
        private readonly HashSet<string> _kept = [];

        public List<DownloadFileRequest> Downloads { get; } = [];

        public bool IsBroken { get; set; }

        public FileInfo GetFileInfo(LoadableContent content) => new(content.GetKey()!, content.HashCode, content.Hash, null);

        public bool Contains(FileInfo fileInfo) => IsBroken ? throw new IOException("broken") : _kept.Contains(fileInfo.Path);

        public void Add(string sourcePath, FileInfo fileInfo, bool external) => _kept.Add(fileInfo.Path);

        public FileCacheRequest<byte[]> LoadData(FileInfo fileInfo, OnProgress onProgress, OnResponse<byte[]> onResponse)
        {
            onProgress(1);
            onResponse.Call(File.ReadAllBytes(GetCachePath(fileInfo)));
            return new FileCacheRequest<byte[]>(fileInfo, onProgress, onResponse);
        }

        public FileCacheRequest<AssetBundle> LoadBundle(FileInfo fileInfo, OnProgress onProgress, OnResponse<AssetBundle> onResponse) =>
            throw new NotSupportedException();

        public string GetCacheFolder() => folder;

        public string GetCachePath(FileInfo fileInfo) => Path.Combine(folder, fileInfo.Path);

        public CacheInfo? GetCachedVersion(FileInfo fileInfo) => null;

        public bool Remove(FileInfo fileInfo) => _kept.Remove(fileInfo.Path);

        public DownloadFileRequest LoadFile(
            string url, string path, OnProgress onProgress, OnResponse onResponse, Func<string, Exception?>? checkHash, long size)
        {
            var download = new DownloadFileRequest(new Uri(url), path, onProgress, onResponse, 1, checkHash, size)
            {
                DownloadAction = request =>
                {
                    File.WriteAllText(request.LocalTempPath, "abc");
                    request.OnProgress(2, 1);
                    request.OnProgress(2, 2);
                    var isGood = request.CheckHash(out var error);
                    if (isGood) File.Move(request.LocalTempPath, request.LocalPath);
                    request.OnResponse.Call(error);
                },
            };
            Downloads.Add(download);
            return download;
        }
    }
}
