/*
 * Passes template requests on to the resource provider and keeps one instance of the common hub
 * alive under an object of its own. Initialize has to run before CommonPrefabHub is read, and
 * Dispose ends both the hub and the provider.
 */
using Engine;

namespace Tharn.Content;

/// <summary>Templates from a resource provider, which it takes over and disposes.</summary>
public sealed class PrefabsProvider(IResourceProvider resourceProvider) : IPrefabsProvider
{
    public const string CommonPrefabHubTemplate = "commonprefabhub.prefab";

    private SceneObject? _clientPrefabHubReferrer;

    /// <summary>
    /// Tells of the resource provider alone; CommonPrefabHub can still be null while this is true.
    /// </summary>
    public bool IsReady => resourceProvider.IsInitialized;

    public CommonPrefabHub? CommonPrefabHub { get; private set; }

    public void Initialize(bool editorMode)
    {
        // Comes first because the load needs a referrer and the instance needs a parent.
        _clientPrefabHubReferrer = new SceneObject("ClientPrefabHub");
        if (!editorMode) _clientPrefabHubReferrer.KeepAcrossScenes();
        var prefab = GetPrefabSync(CommonPrefabHubTemplate, _clientPrefabHubReferrer)
            ?? throw new InvalidOperationException($"The template \"{CommonPrefabHubTemplate}\" can't be loaded; the log says why.");
        CommonPrefabHub = prefab.Instantiate(_clientPrefabHubReferrer.Transform).GetComponent<CommonPrefabHub>();
    }

    public SceneObject? GetPrefabSync(string id, SceneObject referrer) => resourceProvider.GetPrefabSync(id, referrer);

    public IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer) => resourceProvider.GetPrefabAsync(id, referrer);

    public Task<SceneObject?> GetPrefabTask(string id, SceneObject referrer)
    {
        // Thrown to the caller at once, not through the task, since this method is not async.
        var loading = GetPrefabAsync(id, referrer) ?? throw new InvalidOperationException($"\"{id}\" has no living referrer.");
        // A finished load skips the thread pool; otherwise a pool task checks every 20 ms until
        // the load leaves InProgress.
        return loading.AsyncResultType == AsyncResultType.Complete ? Task.FromResult(loading.Result) : Task.Run(async () =>
        {
            while (loading.AsyncResultType == AsyncResultType.InProgress) await Task.Delay(20);
            return loading.Result;
        });
    }

    public void UnloadUnused() => resourceProvider.UnloadUnused();

    public void Dispose()
    {
        // Null when Initialize never ran. The provider is disposed last because UnloadUnused still
        // calls it.
        _clientPrefabHubReferrer?.DestroyNow();
        CommonPrefabHub = null;
        UnloadUnused();
        resourceProvider.Dispose();
    }
}
