using Client.Screens;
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
    /// <exception cref="IOException">Nothing came with it.</exception>
    public static PublishedContent? Await(Runtime runtime, string address)
    {
        var authored = ContentFiles.OpenAuthored();
        PictureImport.AddTo(authored);
        var loading = authored.Load<SceneObject>(InitialLoadingScreen.FileName).Instantiate().GetComponent<InitialLoadingScreen>()!;
        var share = -1f;
        var opening = PublishedContent.Open(address, Folder, progress => Volatile.Write(ref share, progress));
        runtime.RunUntil(() =>
        {
            if (Volatile.Read(ref share) is >= 0 and var done) loading.ShowDownload(done);
            return opening.IsCompleted;
        });

        var content = opening.IsCompletedSuccessfully ? opening.Result : null;
        if ((opening.Exception?.InnerException ?? content?.Trouble) is { } trouble)
        {
            loading.ShowTrouble($"No new world: {Explain(trouble)}");
            var end = runtime.Clock.RealTime + ReadingTime;
            runtime.RunUntil(() => runtime.Clock.RealTime >= end);
        }

        loading.SceneObject.DestroyNow();
        if (opening.IsFaulted && !ContentFiles.HasShippedBundles) opening.GetAwaiter().GetResult();
        return content;
    }

    private static string Explain(Exception trouble) => trouble switch
    {
        IOException { InnerException: { } cause } => Explain(cause),
        HttpRequestException { StatusCode: not null } => "a file is missing on its server",
        HttpRequestException or TimeoutException => "its server does not answer",
        InvalidDataException => "it arrived damaged",
        IOException or UnauthorizedAccessException => "there is no room on the disk",
        _ => "its server sends something else",
    };
}
