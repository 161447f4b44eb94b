using System.Text;
using Engine;
using VX.Common.Net;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// Content that an operator publishes on a web server, as it stands on this machine. Opening it brings what is missing; nothing changes
/// until all of it is here, so that a broken line leaves the content of last time. Keep it open for as long as the content is used.
/// </summary>
public sealed class PublishedContent : IDisposable
{
    /// <summary>
    /// The one file whose name never changes: it holds the version of the newest manifest. The first programs look for it in newest.txt,
    /// and take content that they can't read.
    /// </summary>
    public const string NewestName = "latest.txt";

    private const short MaxDownloads = 10;
    private const short MaxAttempts = 5;
    private const int ConnectionTimeout = 10000;

    /// <summary>Bytes that a download leaves free: the player's other programs need some, and so does joining a file's parts.</summary>
    private const long Reserve = 64 << 20;

    /// <summary>Nothing tells how long these two are: so many bytes are a hundred times what they have.</summary>
    private const long LongestManifest = 32 << 20, LongestVersion = 4096;

    private static readonly FileCacheFileInfoProvider FileInfos = new();

    private readonly string _address;
    private readonly string _heart;
    private readonly ContentLanguage _language;
    private readonly string _versionPath;
    private readonly string _incomingFolder;
    private readonly string _claimPath;
    private FileStream _claim;
    private string? _version;

    private PublishedContent(string address, string folder, string shipped, string heart, ContentLanguage language)
    {
        (_address, _heart, _language) = (address, heart, language);
        Directory.CreateDirectory(folder);
        (_versionPath, _incomingFolder) = (Path.Combine(folder, NewestName), Path.Combine(folder, "incoming"));
        _claimPath = Path.Combine(folder, ".lock");
        (_claim, MayChange) = Claim(mayChange: true);
        // On a full disk there may still be a whole game to read.
        Cache = new ReadWriteFileCache(shipped, Path.Combine(folder, "current"), static (path, mode, hash) =>
            new FileCache(path, mode == FileCache.FileCacheMode.ReadWrite ? FileCache.FileCacheMode.Automatic : mode, "", hash));
        // Every download is read once before its first use: what is not as it was published goes, and comes anew.
        Cache.Initialize(checkHashes: true);
        _version = FindVersions(shipped).FirstOrDefault(CanPlay);
    }

    /// <summary>Has the manifest and all bundles: those that came with the program, and before them what was downloaded since.</summary>
    public FileCache Cache { get; }

    /// <summary>Of the manifest. Who asks the cache without it may get the one that came with the program.</summary>
    public string Version => _version ?? throw new InvalidOperationException("The content is not here yet");

    /// <summary>Why this is not the newest content, if it isn't.</summary>
    public Exception? Trouble { get; private set; }

    /// <summary>The files of all bundles.</summary>
    public IEnumerable<string> Bundles => BundlesOf(Cache, Version);

    /// <summary>False while another process plays with the same files.</summary>
    private bool MayChange { get; }

    /// <summary>Fails where neither the server nor this machine has the whole content.</summary>
    /// <param name="folder">Belongs to this class.</param>
    /// <param name="shipped">What came with the program, packed like what lies on the server. It may lack some or all.</param>
    /// <param name="heart">An asset without which there is no game. Content that lacks it is another game's, and is left alone.</param>
    /// <param name="language">What the program reads. Content for other versions of it is left alone.</param>
    /// <param name="progress">Hears of the download.</param>
    public static async Task<PublishedContent> Open(
        string address, string folder, string shipped, string heart, ContentLanguage language, ContentProgress progress)
    {
        var content = await Task.Run(() => new PublishedContent(address, folder, shipped, heart, language)).ConfigureAwait(false);
        if (content.MayChange) await content.TryUpdate(progress).ConfigureAwait(false);

        if (content._version != null)
        {
            content._claim.Dispose();
            (content._claim, _) = content.Claim(mayChange: false);
            return content;
        }

        content.Dispose();
        throw new IOException(
            $"The content of {address} is not on this machine: {content.Trouble?.Message ?? "another game needs the older one"}",
            content.Trouble);
    }

    /// <summary>Completes a folder that was packed, so that it can be copied to a web server as it is.</summary>
    public static void Announce(string folder)
    {
        var packed = new FileCache(folder);
        packed.Initialize(checkHashes: false);
        var manifest = packed.GetCachedVersion(FileInfos.GetFileInfo(new ResourceSystemManifestContent(null)))
            ?? throw new FileNotFoundException($"{folder} has no manifest");
        FileTools.WriteFileText(Path.Combine(folder, NewestName), manifest.HashCode!);
    }

    /// <summary>
    /// Of the content that was packed into a folder last; empty where nothing says it. Whoever copies a new program over an old one has the
    /// files of both.
    /// </summary>
    public static string VersionIn(string folder) => ReadText(Path.Combine(folder, NewestName)) ?? "";

    /// <summary>The files of that content's bundles.</summary>
    public static IEnumerable<string> BundlesIn(string folder)
    {
        var packed = new FileCache(folder, FileCache.FileCacheMode.ReadOnly);
        packed.Initialize(checkHashes: false);
        return BundlesOf(packed, VersionIn(folder));
    }

    /// <summary>A bundle's file; null where this content has no such bundle.</summary>
    public string? Find(string bundle) =>
        ReadManifest(Cache, ManifestOf(Version)).BundleInfos.TryGetValue(bundle, out var found) ? PathOf(Cache, found) : null;

    public void Dispose() => _claim.Dispose();

    private static IEnumerable<string> BundlesOf(FileCache cache, string version) =>
        ReadManifest(cache, ManifestOf(version)).BundleInfos.Values.Select(bundle => PathOf(cache, bundle));

    private static string PathOf(FileCache cache, BundleInfo bundle) => cache.GetCachePath(FileInfos.GetFileInfo(bundle));

    private async Task TryUpdate(ContentProgress progress)
    {
        try
        {
            await Update(progress).ConfigureAwait(false);
        }
        catch (OperationCanceledException) when (progress.Stop.IsCancellationRequested)
        {
            // The player wants to play now. What is here of the newest content stays, and the next start goes on with it.
        }
        catch (Exception exception)
        {
            Trouble = exception;
            EngineLog.Warning($"The newest content can't be brought from {_address}: {exception.Message}");
            RemovePartsFromFullDisk();
        }
    }

    private async Task Update(ContentProgress progress)
    {
        var version = (await Read(UrlUtils.Concatenate(_address, NewestName)).ConfigureAwait(false)).Trim();
        if (version != _version || !CanPlay(version)) await Download(version, progress).ConfigureAwait(false);

        _version = version;
        if (ReadText(_versionPath) != version) StoredFile.TryReplace(_versionPath, Encoding.ASCII.GetBytes(version));
    }

    private async Task Download(string version, ContentProgress progress)
    {
        var incoming = new FileCache(_incomingFolder);
        incoming.Initialize(checkHashes: true);
        using var loader = new ResourceLoader(
            new NetClientLoader(MaxDownloads, MaxAttempts, ConnectionTimeout) { Stop = progress.Stop },
            incoming, FileInfos, HashMethod.MD5);
        progress.Begin(mayPlay: _version != null);
        var newest = Locate(ManifestOf(version));
        newest.Size = LongestManifest;
        if (!Cache.Contains(FileInfos.GetFileInfo(newest))) await Download(loader, [newest], static _ => { }).ConfigureAwait(false);

        var manifest = ReadManifest(incoming.Contains(FileInfos.GetFileInfo(newest)) ? incoming : Cache, newest);
        if (!manifest.AssetInfos.ContainsKey(_heart)) throw new InvalidDataException($"It is of another game: it has no {_heart}");
        if (!IsReadable(manifest)) throw new ForeignContentException(manifest.Language?.Build > _language.Build);

        var missing = manifest.BundleInfos.Values.Where(bundle => !Cache.Contains(FileInfos.GetFileInfo(bundle))).Select(Locate).ToList();
        AskForRoom(missing.Where(bundle => !incoming.Contains(FileInfos.GetFileInfo(bundle))).Sum(static bundle => bundle.Size));
        await Download(loader, missing, progress.Report).ConfigureAwait(false);

        FileCacheUtils.Copy(incoming, Cache, missing, FileInfos);
        if (!Cache.Contains(FileInfos.GetFileInfo(newest))) FileCacheUtils.Copy(incoming, Cache, newest, FileInfos);

        FileCacheUtils.DeleteOutdatedBundles(Cache, FileInfos, removeOldVersions: true, manifest);
        Directory.Delete(_incomingFolder, recursive: true);
    }

    /// <summary>Before the first byte: a download that fills the disk helps nobody.</summary>
    private void AskForRoom(long size)
    {
        var parts = new DirectoryInfo(_incomingFolder).EnumerateFiles("*_part_*", SearchOption.AllDirectories);
        var begun = parts.Sum(static part => part.Length);
        var lacking = size - begun + Reserve - FindRoom();
        if (size > 0 && lacking > 0) throw new DiskFullException(lacking);
    }

    /// <summary>They are worth less than what else the player wants to store.</summary>
    private void RemovePartsFromFullDisk()
    {
        if (Directory.Exists(_incomingFolder) && (Trouble is DiskFullException || FindRoom() < Reserve))
            Directory.Delete(_incomingFolder, recursive: true);
    }

    private long FindRoom() => new DriveInfo(Path.GetDirectoryName(_versionPath)!).AvailableFreeSpace;

    /// <summary>Many at once. Their progress counts bytes: a map is a hundred times as large as a weapon.</summary>
    private static Task Download(ResourceLoader loader, List<LoadableContent> contents, OnProgress onProgress)
    {
        var size = contents.Sum(static content => (double)content.Size);
        var shares = new double[contents.Count];
        return Task.WhenAll(contents.Select((content, index) => ResponseTask.Run(onResponse =>
            loader.DownloadContent(
                content, LoadMode.Online, progress => Report(index, progress / ResourceLoader.ProgressPartLoadFile), onResponse))));

        void Report(int index, float progress)
        {
            // Otherwise whoever was held up would say last how far it was before.
            lock (shares)
            {
                shares[index] = progress * contents[index].Size;
                onProgress(size > 0 ? (float)(shares.Sum() / size) : 0);
            }
        }
    }

    /// <summary>Says where a file lies on the server: as it does in a cache. Its version is the hash of its bytes.</summary>
    private LoadableContent Locate(LoadableContent content)
    {
        var path = CacheFileName.Write(FileInfos.GetFileInfo(content), "").Split('/').Select(Uri.EscapeDataString);
        content.DownloadUrl = UrlUtils.Concatenate(_address, string.Join('/', path));
        content.MD5 = string.IsNullOrEmpty(content.HashCode)
            ? throw new InvalidDataException($"'{content.GetKey()}' has no version")
            : content.HashCode;
        return content;
    }

    /// <summary>What this machine may play with, the likeliest first.</summary>
    private IEnumerable<string> FindVersions(string shipped) => new[]
    {
        ReadText(_versionPath),
        ReadText(Path.Combine(shipped, NewestName)),
        Cache.GetCachedVersion(FileInfos.GetFileInfo(new ResourceSystemManifestContent(null)))?.HashCode,
    }.OfType<string>();

    private bool CanPlay(string version) =>
        Cache.Contains(FileInfos.GetFileInfo(ManifestOf(version))) && ReadManifest(Cache, ManifestOf(version)) is var manifest
        && IsReadable(manifest) && manifest.BundleInfos.Values.All(bundle => Cache.Contains(FileInfos.GetFileInfo(bundle)));

    private bool IsReadable(ResourceSystemManifest manifest) => manifest.Language?.Words == _language.Words;

    private static ResourceSystemManifestContent ManifestOf(string version) => new("", version, null);

    private static string? ReadText(string path) => File.Exists(path) ? File.ReadAllText(path).Trim() : null;

    private static ResourceSystemManifest ReadManifest(FileCache cache, LoadableContent content) =>
        new JSONResourceCreator<ResourceSystemManifest>().Create(File.ReadAllBytes(cache.GetCachePath(FileInfos.GetFileInfo(content))))
            as ResourceSystemManifest ?? throw new InvalidDataException("The manifest is empty");

    private static Task<string> Read(string url)
    {
        var answer = new TaskCompletionSource<string>();
        new NetClient(url)
        {
            Limit = LongestVersion,
            OnSuccessful = client => answer.SetResult(client.Text),
            OnError = client => answer.SetException(client.Error!),
        }.SendData();
        return answer.Task;
    }

    /// <summary>
    /// Whoever comes first may change the files; those who come while he plays read them, and wait while he changes them.
    /// </summary>
    private (FileStream Claim, bool MayChange) Claim(bool mayChange)
    {
        while (true)
        {
            if (mayChange && TryOpen(FileAccess.ReadWrite, FileShare.None) is { } alone) return (alone, true);

            if (TryOpen(FileAccess.Read, FileShare.Read) is { } shared) return (shared, false);

            Thread.Sleep(100);
        }

        FileStream? TryOpen(FileAccess access, FileShare share)
        {
            try
            {
                return new FileStream(_claimPath, FileMode.OpenOrCreate, access, share);
            }
            catch (IOException) when (File.Exists(_claimPath))
            {
                return null;
            }
        }
    }
}
