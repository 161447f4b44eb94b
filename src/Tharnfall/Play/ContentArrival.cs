/*
 * Opens the published content in a task while the runtime goes on drawing frames with a loading
 * screen. Await first loads the packed texts, because both that screen and Explain need them, then
 * runs frames until the task ends. A failure is shown for a moment if shipped bundles allow play;
 * otherwise it is told in a FirstSheet, if somebody watches, and thrown.
 */
using Client.Screens;
using Client.Texts;
using Engine;
using Engine.Desktop;
using VX.ResourceSystem;

namespace Tharnfall.Play;

/// <summary>Brings published content to this machine before the game begins, while the first screen tells how far it is.</summary>
public static class ContentArrival
{
    /// <summary>Seconds for a sentence.</summary>
    private const double ReadingTime = 3;

    private static string Folder => Path.Combine(Device.PersistentFolder, "content");

    /// <summary>Answers what the game has to keep open while it plays; null where it plays with what came with it.</summary>
    /// <param name="isWatched">Somebody reads what the window says, and closes it.</param>
    /// <exception cref="IOException">Nothing came with it.</exception>
    public static PublishedContent? Await(Runtime runtime, string address, bool isWatched)
    {
        var authored = ContentFiles.OpenAuthored();
        PictureImport.AddTo(authored);
        FirstTexts.Load(authored, runtime.Preferences);
        var loading = authored.Load<SceneObject>(InitialLoadingScreen.FileName).Instantiate().GetComponent<InitialLoadingScreen>()!;
        using var progress = new ContentProgress();
        loading.PlaysNow += progress.PlayNow;
        var opening = PublishedContent.Open(address, Folder, Device.StreamingAssetsFolder, "gamedb.asset", ContentFiles.Language, progress);
        runtime.RunUntil(() =>
        {
            if (progress.Share is { } done) loading.ShowDownload(done, progress.MayPlay);
            return opening.IsCompleted;
        });

        // Null after a failure, and also if the run ended before the task did, as when the window
        // is closed.
        var content = opening.IsCompletedSuccessfully ? opening.Result : null;
        // A task wraps its failure in an AggregateException, so the inner one is the real cause.
        // Content that did open can carry a trouble as well.
        var trouble = opening.Exception?.InnerException ?? content?.Trouble;
        // False only if the task failed and no bundles were shipped, so trouble is set whenever
        // the code below goes past the return of content.
        var canPlay = !opening.IsFaulted || ContentFiles.HasShippedBundles;
        if (trouble is not null && canPlay)
        {
            loading.ShowTrouble(Explain(trouble));
            // Frames keep running during the wait; a sleep would freeze the window.
            var end = runtime.Clock.RealTime + ReadingTime;
            runtime.RunUntil(() => runtime.Clock.RealTime >= end);
        }

        loading.SceneObject.DestroyNow();
        if (canPlay) return content;

        if (isWatched)
        {
            using var sheet = new FirstSheet(runtime);
            sheet.Ask(new(
                LocalizationWrapper.Localize("passage.noworld.header"), LocalizationWrapper.Localize("passage.noworld", Explain(trouble!)),
                LocalizationWrapper.Localize("passage.close")));
        }

        // Reached only after a failure: throws the task's own exception, not the
        // AggregateException around it.
        return opening.GetAwaiter().GetResult();
    }

    /// <summary>
    /// The first match wins, so an IOException with a cause is unwrapped before the general disk
    /// case. One around an HttpRequestException with status 404 ends as "missing", without a status
    /// as "silent"; one without a cause ends as "disk".
    /// </summary>
    private static string Explain(Exception trouble) => trouble switch
    {
        ForeignContentException { IsNewer: true } => LocalizationWrapper.Localize("passage.trouble.newer"),
        ForeignContentException => LocalizationWrapper.Localize("passage.trouble.older"),
        DiskFullException full => LocalizationWrapper.Localize("passage.trouble.room", full.Megabytes),
        IOException { InnerException: { } cause } => Explain(cause),
        HttpRequestException { StatusCode: not null } => LocalizationWrapper.Localize("passage.trouble.missing"),
        HttpRequestException or TimeoutException => LocalizationWrapper.Localize("passage.trouble.silent"),
        InvalidDataException => LocalizationWrapper.Localize("passage.trouble.damaged"),
        IOException or UnauthorizedAccessException => LocalizationWrapper.Localize("passage.trouble.disk"),
        _ => LocalizationWrapper.Localize("passage.trouble.strange"),
    };
}
