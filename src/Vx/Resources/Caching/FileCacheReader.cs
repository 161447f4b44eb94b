/*
 * Start looks a file up in the cache, has its converter make a readable copy where one is bound,
 * and hands the path to a reader coroutine. The reader ends by calling a wrapped callback, which
 * disposes the copy and then passes the answer on. ReadData and ReadBundle are such readers, and
 * both yield once a frame until their work is done.
 */
using System.Collections;
using Engine;
using VX.Common.Engine;

namespace VX.ResourceSystem;

/// <summary>Reads files of a cache while the frames go on, and answers on the main thread.</summary>
internal static class FileCacheReader
{
    /// <summary>Reads what lies at a path; the cached file tells where in it.</summary>
    public delegate IEnumerator Read<T>(string path, CacheInfo cached, FileCacheRequest<T> request, OnResponse<T> onResponse);

    public static FileCacheRequest<T> Start<T>(
        FileCache cache, FileInfo fileInfo, OnProgress onProgress, OnResponse<T> onResponse, Read<T> read)
    {
        var request = new FileCacheRequest<T>(fileInfo, onProgress, onResponse);
        if (!cache.TryGetCachedInfo(fileInfo, out var cached))
        {
            // A miss is answered before Start returns, so the caller's callback can run before it
            // holds the request.
            onResponse.Call(new FileNotFoundException(
                $"File cache doesn't contains file '{fileInfo.Path}' with version code '{fileInfo.HashCode}'"));
            return request;
        }

        onProgress(0);
        var restored = cache.ConverterController.StartRestoreFile(cached!);
        CoroutineManager.Instance.StartCoroutineInMainThread(read(restored.Path, cached!, request, response =>
        {
            // The bytes or the bundle are loaded by now, so a temporary copy can go before the
            // caller's code runs, even if that code throws.
            restored.Dispose();
            onResponse(response);
        }));
        return request;
    }

    public static IEnumerator ReadData(string path, CacheInfo cached, FileCacheRequest<byte[]> request, OnResponse<byte[]> onResponse)
    {
        var reading = Task.Run(() => File.ReadAllBytes(path));
        request.InternalRequest = reading;
        while (!reading.IsCompleted) yield return null;

        request.OnProgress(1);
        // A task wraps its failure in an AggregateException; the inner one is the real cause.
        if (reading.Exception != null) onResponse.Call(reading.Exception.InnerException);
        else onResponse.Call(reading.Result);
    }

    public static IEnumerator ReadBundle(
        string path, CacheInfo cached, FileCacheRequest<AssetBundle> request, OnResponse<AssetBundle> onResponse)
    {
        // A bundle inside an archive is opened at its offset there, and the path then serves the
        // error text alone.
        var opening = cached.IsZipEntry
            ? AssetBundle.LoadFromFileAsync(cached.ZipPath!, cached.Offset)
            : AssetBundle.LoadFromFileAsync(path);
        request.InternalRequest = opening;
        while (!opening.IsDone)
        {
            request.OnProgress(opening.Progress);
            yield return null;
        }

        request.OnProgress(1);
        if (opening.AssetBundle is { } bundle) onResponse.Call(bundle);
        else onResponse.Call(new InvalidDataException($"Can't load AssetBundle at path: '{path}'"));
    }
}
