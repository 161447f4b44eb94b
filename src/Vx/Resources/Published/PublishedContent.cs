using Engine;
using VX.Common.Net;
using VX.Common.Responses;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// Content that an operator publishes on a web server, as it stands on this machine. Opening it brings what is missing; nothing changes
/// until all of it is here, so that a broken line leaves the content of last time. Keep it open for as long as the content is used.
/// </summary>
public sealed class PublishedContent : IDisposable
{
    /// <summary>The one file whose name never changes: it holds the version of the newest manifest.</summary>
    public const string NewestName = "newest.txt";

    private const short MaxDownloads = 10;
    private const short MaxAttempts = 5;
    private const int ConnectionTimeout = 10000;

    private static readonly FileCacheFileInfoProvider FileInfos = new();

    private readonly string _address;
    private readonly FileCache _incoming;
    private readonly string _claimPath;
    private FileStream _claim;

    private PublishedContent(string address, string folder)
    {
        _address = address;
        Directory.CreateDirectory(folder);
        _claimPath = Path.Combine(folder, ".lock");
        (_claim, MayChange) = Claim(mayChange: true);
        Cache = new FileCache(Path.Combine(folder, "current"));
        _incoming = new FileCache(Path.Combine(folder, "incoming"));
        // Every file is read once before its first use: what is not as it was published goes, and comes anew.
        Cache.Initialize(checkHashes: true);
        _incoming.Initialize(checkHashes: true);
    }

    /// <summary>Has the manifest and all bundles.</summary>
    public FileCache Cache { get; }

    /// <summary>Why this is not the newest content, if it isn't.</summary>
    public Exception? Trouble { get; private set; }

    /// <summary>False while another process plays with the same files.</summary>
    private bool MayChange { get; }

    /// <summary>Fails where neither the server nor this machine has the whole content.</summary>
    /// <param name="folder">Belongs to this class.</param>
    /// <param name="onProgress">Called while something is downloaded.</param>
    public static async Task<PublishedContent> Open(string address, string folder, OnProgress onProgress)
    {
        var content = await Task.Run(() => new PublishedContent(address, folder)).ConfigureAwait(false);
        try
        {
            if (content.MayChange)
            {
                await content.Update(onProgress).ConfigureAwait(false);
            }
        }
        catch (Exception exception)
        {
            content.Trouble = exception;
            EngineLog.Warning($"The newest content can't be brought from {address}: {exception.Message}");
        }

        if (content.IsWhole())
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
        var manifest = packed.GetCachedVersion(FileInfos.GetFileInfo(new ResourceSystemManifestContent(null))) ??
            throw new FileNotFoundException($"{folder} has no manifest");
        FileTools.WriteFileText(Path.Combine(folder, NewestName), manifest.HashCode!);
    }

    public void Dispose() => _claim.Dispose();

    private async Task Update(OnProgress onProgress)
    {
        var version = (await Read(UrlUtils.Concatenate(_address, NewestName)).ConfigureAwait(false)).Trim();
        var newest = Locate(new ResourceSystemManifestContent("", version, null));
        if (Cache.Contains(FileInfos.GetFileInfo(newest)) && IsWhole())
        {
            return;
        }

        using var loader = new ResourceLoader(
            new NetClientLoader(MaxDownloads, MaxAttempts, ConnectionTimeout), _incoming, FileInfos, HashMethod.MD5);
        await Download(loader, [newest], static _ => { }).ConfigureAwait(false);
        var manifest = ReadManifest(_incoming, newest);
        var missing = manifest.BundleInfos.Values.Where(bundle => !Cache.Contains(FileInfos.GetFileInfo(bundle))).Select(Locate).ToList();
        await Download(loader, missing, onProgress).ConfigureAwait(false);

        FileCacheUtils.Copy(_incoming, Cache, missing, FileInfos);
        FileCacheUtils.Copy(_incoming, Cache, newest, FileInfos);
        FileCacheUtils.DeleteOutdatedBundles(Cache, FileInfos, removeOldVersions: true, manifest);
        _incoming.Remove(static _ => true);
    }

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
            shares[index] = progress * contents[index].Size;
            onProgress(size > 0 ? (float)(shares.Sum() / size) : 0);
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

    private bool IsWhole()
    {
        var manifest = new ResourceSystemManifestContent(null);
        return Cache.Contains(FileInfos.GetFileInfo(manifest)) &&
            ReadManifest(Cache, manifest).BundleInfos.Values.All(bundle => Cache.Contains(FileInfos.GetFileInfo(bundle)));
    }

    private static ResourceSystemManifest ReadManifest(FileCache cache, LoadableContent content) =>
        new JSONResourceCreator<ResourceSystemManifest>().Create(File.ReadAllBytes(cache.GetCachePath(FileInfos.GetFileInfo(content))))
            as ResourceSystemManifest ?? throw new InvalidDataException("The manifest is empty");

    private static Task<string> Read(string url)
    {
        var answer = new TaskCompletionSource<string>();
        NetHelper.SendRequest(url, client => answer.SetResult(client.Text), client => answer.SetException(client.Error!));
        return answer.Task;
    }

    /// <summary>
    /// Whoever comes first may change the files; those who come while he plays read them, and wait while he changes them.
    /// </summary>
    private (FileStream Claim, bool MayChange) Claim(bool mayChange)
    {
        while (true)
        {
            if (mayChange && TryOpen(FileAccess.ReadWrite, FileShare.None) is { } alone)
            {
                return (alone, true);
            }

            if (TryOpen(FileAccess.Read, FileShare.Read) is { } shared)
            {
                return (shared, false);
            }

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
