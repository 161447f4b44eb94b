/*
 * Lets several callers share one download or one cache read. The first caller's handlers come in
 * through the constructor, later ones are added by Join, and OnResponse passes the outcome to all
 * of them through Answer in the base class. DownloadRequest reports only success or an error,
 * while LoadRequest also carries the loaded object.
 */
using Engine;
using VX.Common.Responses;

namespace VX.ResourceSystem;

public sealed partial class ResourceLoader
{
    /// <summary>Something on its way, and all who wait for it. They are answered once.</summary>
    internal abstract class LoadRequestBase(LoadableContent content, OnProgress onProgress)
    {
        /// <summary>
        /// An int because it is swapped atomically: 0 until the first answer, then 1 for good.
        /// </summary>
        private int _isAnswered;

        public event OnProgress? ProgressChanged = onProgress;

        public LoadableContent Content => content;

        public void OnProgress(float progress) => ProgressChanged?.Invoke(progress);

        /// <summary>One who fails does not keep the answer from the others.</summary>
        protected void Answer<T>(T? waiting, Action<T> tell) where T : Delegate
        {
            // Of several threads that answer at once only the first sees 0 and goes on; the others
            // return without calling anyone.
            if (Interlocked.Exchange(ref _isAnswered, 1) != 0) return;
            // Handlers are called one by one, since invoking the combined delegate would stop at
            // the first exception. Without handlers the loop does nothing.
            foreach (var single in Delegate.EnumerateInvocationList(waiting))
            {
                try
                {
                    tell(single);
                }
                catch (Exception mistake)
                {
                    EngineLog.Report(mistake);
                }
            }
        }
    }

    internal sealed class DownloadRequest(LoadableContent content, OnProgress onProgress, OnResponse onResponse)
        : LoadRequestBase(content, onProgress)
    {
        public event OnResponse? ResponseReceived = onResponse;

        /// <summary>
        /// Must come before the answer: a handler added later is not called, because Answer does
        /// not run twice.
        /// </summary>
        public void Join(OnProgress progress, OnResponse response)
        {
            ProgressChanged += progress;
            ResponseReceived += response;
        }

        public void OnResponse(Exception? error)
        {
            var response = new SimpleResponse(error);
            Answer(ResponseReceived, single => single(response));
        }
    }

    internal sealed class LoadRequest<T>(LoadableContent content, OnProgress onProgress, OnResponse<T> onResponse)
        : LoadRequestBase(content, onProgress)
    {
        public event OnResponse<T>? ResponseReceived = onResponse;

        /// <summary>The read from the cache, once it has begun.</summary>
        public FileCacheRequest? FileCacheRequest { get; set; }

        public void Join(OnProgress progress, OnResponse<T> response)
        {
            ProgressChanged += progress;
            ResponseReceived += response;
        }

        /// <summary>
        /// Everyone waiting gets the same response, so a loaded object is shared between them.
        /// </summary>
        public void OnResponse(ObjectResponse<T> response) => Answer(ResponseReceived, single => single(response));
    }
}
