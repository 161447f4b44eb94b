/*
 * Serves each request in up to two stages: a missing file is downloaded, checked and added to the
 * cache, then the cache reads it as bytes or as a bundle. LoadResource drives both stages and
 * calls DownloadContent for the first, which can also be used alone or through DownloadContents.
 * Two dictionaries, each guarded by locking itself, hold the running loads and downloads, so that
 * a second request for the same content joins the first. A request leaves its dictionary before
 * its callbacks are answered, and these run outside that lock. Failures while a request runs reach
 * the caller as an error response.
 */
using Engine;
using VX.Common.Responses;
using VX.Common.Utils;

namespace VX.ResourceSystem;

/// <summary>
/// Brings the bytes or the bundle of a content: from the cache, and first into it where it is missing and the mode allows that. Whoever
/// asks for what is on its way already is joined to it.
/// </summary>
public sealed partial class ResourceLoader(
    IFileLoader fileLoader, IFileCache fileCache, IFileCacheFileInfoProvider fileCacheFileInfoProvider, HashMethod hashMethod) : IDisposable
{
    /// <summary>The download's share of the progress.</summary>
    public const float ProgressPartLoadFile = 0.8f;

    /// <summary>
    /// Reading a file after its download fills the last 0.2: half read reports 0.5 * 0.2 + 0.8 =
    /// 0.9. A file that was in the cache from the start reports its reading unscaled.
    /// </summary>
    public const float ProgressPartLoadData = 1 - ProgressPartLoadFile;

    public IFileLoader FileLoader => fileLoader;

    public IFileCache FileCache => fileCache;

    public IFileCacheFileInfoProvider FileCacheFileInfoProvider => fileCacheFileInfoProvider;

    public HashMethod HashMethod => hashMethod;

    /// <summary>On their way; lock it to read it.</summary>
    internal Dictionary<LoadableContent, LoadRequestBase> LoadRequests { get; } = [];

    /// <summary>
    /// Kept apart from the loads, so that a load which needs a file and a plain download of the
    /// same content share one transfer. Lock it to touch it.
    /// </summary>
    internal Dictionary<LoadableContent, DownloadRequest> DownloadRequests { get; } = [];

    public void LoadData(LoadableContent content, LoadMode loadMode, OnProgress onProgress, OnResponse<byte[]> onResponse) =>
        LoadResource(content, loadMode, fileCache.LoadData, onProgress, onResponse);

    public void LoadBundle(LoadableContent content, LoadMode loadMode, OnProgress onProgress, OnResponse<AssetBundle> onResponse) =>
        LoadResource(content, loadMode, fileCache.LoadBundle, onProgress, onResponse);

    /// <summary>Sees to it that the cache has the file.</summary>
    public void DownloadContent(LoadableContent content, LoadMode loadMode, OnProgress onProgress, OnResponse onResponse)
    {
        // Runs before anything is registered, so an exception here goes straight to the caller and
        // leaves no request behind.
        var fileInfo = fileCacheFileInfoProvider.GetFileInfo(content);
        if (fileCache.Contains(fileInfo))
        {
            onResponse.Call();
            return;
        }

        if (loadMode == LoadMode.Offline)
        {
            onResponse.Call(new FileNotFoundException($"Requested content '{fileInfo.Path}' not found in cache in {loadMode} mode"));
            return;
        }

        DownloadRequest request;
        // Looking up and adding must happen under one lock; otherwise two callers could both find
        // nothing and write the same file at once.
        lock (DownloadRequests)
        {
            if (DownloadRequests.TryGetValue(content, out var running))
            {
                running.Join(onProgress, onResponse);
                return;
            }

            DownloadRequests.Add(content, request = new DownloadRequest(content, onProgress, onResponse));
        }

        try
        {
            var path = PathUtils.CombineWithin(fileCache.GetCacheFolder(), fileInfo.Path);
            // CheckHash gives the file loader a verdict on the file, null meaning accepted. Only a
            // response without errors goes on to Keep, whose own failure becomes the answer.
            fileLoader.LoadFile(
                content.DownloadUrl ?? "", path, progress => request.OnProgress(progress * ProgressPartLoadFile),
                response => Answer(response.HasErrors ? response.Error : Keep(path, fileInfo)), file => CheckHash(content, file),
                content.Size);
        }
        catch (Exception mistake)
        {
            Answer(mistake);
        }

        void Answer(Exception? error)
        {
            // Forgetting comes before answering, so that a callback which asks for the same
            // content again starts a new request instead of joining a finished one.
            lock (DownloadRequests) Forget(DownloadRequests, request);
            request.OnResponse(error);
        }
    }

    /// <summary>All of them, with one progress and one answer that tells every failure.</summary>
    public void DownloadContents(IReadOnlyList<LoadableContent> contents, LoadMode loadMode, OnProgress onProgress, OnResponse onResponse)
    {
        // Without contents Count would never run, and the caller would wait for ever.
        if (contents.Count == 0)
        {
            onResponse.Call();
            return;
        }

        var gate = new Lock();
        var progresses = new float[contents.Count];
        var (errors, answered) = ("", 0);
        for (var index = 0; index < contents.Count; index++)
        {
            // The lambda needs its own copy: the loop variable is shared by all rounds and would
            // have moved on by the time progress is reported.
            var at = index;
            DownloadContent(contents[index], loadMode, progress => Report(at, progress), Count);
        }

        void Report(int at, float progress)
        {
            // Otherwise whoever was held up would say last how far it was before.
            lock (gate)
            {
                progresses[at] = progress;
                // The mean over all contents, those not begun counting as 0: with four contents,
                // one at 0.8 and three at 0, this reports 0.2. The callback runs while the gate is
                // held.
                onProgress(progresses.Sum() / progresses.Length);
            }
        }

        void Count(SimpleResponse response)
        {
            lock (gate)
            {
                // Failures gather one line each and don't stop the others. Only the call that
                // brings the count up to the number of contents passes the next line, so there is
                // exactly one answer, given outside the gate.
                if (response.HasErrors) errors += response.Error!.Message + "\n";
                if (++answered < contents.Count) return;
            }

            onResponse.Call(errors.Length == 0 ? null : new IOException(errors));
        }
    }

    /// <summary>Forgets what is on its way; those who wait for it are still answered.</summary>
    public void Dispose()
    {
        lock (DownloadRequests) DownloadRequests.Clear();
        lock (LoadRequests) LoadRequests.Clear();
    }

    public override string ToString() => $"LoadRequests: {LoadRequests.Count}; DownloadRequests: {DownloadRequests.Count}";

    /// <summary>
    /// The type argument and loadFromCache belong together: they decide whether the content is read
    /// as bytes or as a bundle. Both public loads end up here.
    /// </summary>
    private void LoadResource<T>(
        LoadableContent content, LoadMode loadMode, Func<FileInfo, OnProgress, OnResponse<T>, FileCacheRequest<T>> loadFromCache,
        OnProgress onProgress, OnResponse<T> onResponse)
    {
        LoadRequest<T> request;
        lock (LoadRequests)
        {
            // Joins only a load with the same result type. A running load of another type doesn't
            // match, and the Add below then throws to the caller, since it stands before the try.
            if (LoadRequests.GetValueOrDefault(content) is LoadRequest<T> running)
            {
                running.Join(onProgress, onResponse);
                return;
            }

            // Refuses a content that is being loaded as something else.
            LoadRequests.Add(content, request = new LoadRequest<T>(content, onProgress, onResponse));
        }

        try
        {
            var fileInfo = fileCacheFileInfoProvider.GetFileInfo(content);
            if (fileCache.Contains(fileInfo))
            {
                // Kept on the request because BundleLoader looks into it for a bundle that has
                // just been opened but not yet registered.
                request.FileCacheRequest = loadFromCache(fileInfo, request.OnProgress, Answer);
            }
            else if (loadMode == LoadMode.Offline)
            {
                Fail(new FileNotFoundException(
                    $"Requested content '{fileInfo.Path}' with hash '{fileInfo.HashCode}' not found in cache in {loadMode} mode"));
            }
            else
            {
                // The download's progress is already scaled to its share, so it is passed on as it
                // is.
                DownloadContent(content, loadMode, request.OnProgress, response => ReadDownloaded(fileInfo, response.Error));
            }
        }
        catch (Exception mistake)
        {
            Fail(mistake);
        }

        void ReadDownloaded(FileInfo fileInfo, Exception? error)
        {
            if (error is not null)
            {
                Fail(error);
                return;
            }

            try
            {
                // This runs in the download's callback, outside the try of LoadResource, and so
                // needs its own: an exception here would otherwise leave the waiting callers
                // without an answer.
                request.FileCacheRequest = loadFromCache(
                    fileInfo, progress => request.OnProgress((progress * ProgressPartLoadData) + ProgressPartLoadFile), Answer);
            }
            catch (Exception mistake)
            {
                Fail(mistake);
            }
        }

        void Fail(Exception? error) => Answer(new ObjectResponse<T>(error));

        void Answer(ObjectResponse<T> response)
        {
            lock (LoadRequests) Forget(LoadRequests, request);
            request.OnResponse(response);
        }
    }

    /// <summary>Somebody may have begun anew after a <see cref="Dispose"/>: that one stays.</summary>
    private static void Forget<T>(Dictionary<LoadableContent, T> requests, T request) where T : LoadRequestBase
    {
        // Compares the request itself and not just its content: a finished old request must not
        // remove a newer one under the same key.
        if (requests.GetValueOrDefault(request.Content) == request) requests.Remove(request.Content);
    }

    private Exception? CheckHash(LoadableContent content, string file)
    {
        // An MD5 of the content takes precedence over its Hash, which is checked with the
        // configured method. With neither of them, the file is accepted unchecked.
        var (required, method) = string.IsNullOrEmpty(content.MD5) ? (content.Hash, hashMethod) : (content.MD5, HashMethod.MD5);
        if (string.IsNullOrEmpty(required)) return null;
        var current = HashMethodUtils.GetHash(file, method);
        return current == required
            ? null
            : new InvalidDataException(
                $"The downloaded file from url '{content.DownloadUrl}' has an incorrect hash. "
                + $"Current: '{current}'; Required: '{required}'; HashMethod: '{method}'.");
    }

    /// <summary>
    /// Returns the failure instead of throwing it, so that DownloadContent can hand it on as the
    /// answer. The hash is computed from the downloaded file only where the file info brings none.
    /// </summary>
    private Exception? Keep(string path, FileInfo fileInfo)
    {
        try
        {
            if (string.IsNullOrEmpty(fileInfo.Hash)) fileInfo.Hash = HashMethodUtils.GetHash(path, hashMethod);
            fileCache.Add(path, fileInfo, false);
            return null;
        }
        catch (Exception mistake)
        {
            return new IOException(
                $"Can't add file to {fileCache.GetType().Name}; (FileInfo: Path: '{fileInfo.Path}', HashCode: '{fileInfo.HashCode}'; "
                + $"Hash: '{fileInfo.Hash}')\n{mistake.Message}",
                mistake);
        }
    }
}
