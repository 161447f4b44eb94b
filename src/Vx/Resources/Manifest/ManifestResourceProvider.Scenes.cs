/*
 * Loads and unloads scenes together with the assets and bundles they need. A load first lets go of
 * what only the outgoing scenes used, then loads the dependencies, then the scene's bundle, then
 * the scene itself. Assets that the old and the new scene share are released for the old one only
 * after the new one holds them. The request-based load does this in callbacks begun on the main
 * thread; the other does it in one go from the cache.
 */
using Engine;
using VX.Common.Engine;

namespace VX.ResourceSystem;

public sealed partial class ManifestResourceProvider
{
    public override LoadSceneRequest LoadScene(
        string sceneKey, OnResponse<LoadedScene> onResponse, OnProgress? onProgress = null,
        SceneLoadMode loadSceneMode = SceneLoadMode.Single,
        RequestPriority priority = RequestPriority.Medium, LoadMode loadMode = LoadMode.Default, bool allowSceneActivation = true)
    {
        // An empty or unknown key throws to the caller here, before a request exists.
        var scene = FindScene(sceneKey);
        var request = new LoadSceneRequest(
            scene.Name, loadSceneMode, onResponse, onProgress ?? ProgressDummy, priority, GetRequestLoadMode(loadMode),
            allowSceneActivation);
        // Everything that a scene load touches belongs to the main thread.
        request.ProcessAction = () => CoroutineManager.Instance.Dispatch(() =>
        {
            try
            {
                Load(request, scene);
            }
            catch (Exception mistake)
            {
                request.Complete(mistake);
            }
        });
        // The scene manager learns of the request before it is queued, and so before its
        // processing can begin.
        SceneManager.BeginSceneLoading(request);
        ResourceSystem!.AddRequest(request);
        return request;
    }

    public override LoadedScene LoadScene(string sceneKey, SceneLoadMode loadSceneMode = SceneLoadMode.Single)
    {
        var scene = FindScene(sceneKey);
        // This request never enters the queue, so its action is empty and it is processed by hand.
        // Offline fits the rest of the method, which opens bundles from the cache alone.
        var request = new LoadSceneRequest(
            scene.Name, loadSceneMode, static _ => { }, ProgressDummy, RequestPriority.Medium, LoadMode.Offline,
            true)
        { ProcessAction = static () => { } };
        request.ProcessRequest();
        SceneManager.BeginSceneLoading(request);
        try
        {
            // The dependencies are held in the name of the referrer and the scene. Release looks
            // for references of this kind when the scene is unloaded.
            var reference = new ReferenceInfo(request.Referrer, scene.Name);
            var previous = Prepare(request, scene);
            foreach (var needed in scene.Dependencies!) LoadAsset<EngineObject>(needed, request.Referrer, reference);
            previous.ReleaseShared(this);
            BundleLoader.GetBundles([Manifest.GetBundleBySceneName(scene.Name)]);
            var loaded = SceneManager.LoadScene(request);
            request.Complete(loaded);
            return loaded;
        }
        catch (Exception mistake)
        {
            // Its references end here.
            request.Complete(mistake);
            throw;
        }
    }

    public override void UnloadScene(LoadedScene? scene)
    {
        if (scene is null) return;
        // Must come before the scene manager unloads the scene, because Release counts it among
        // the loaded ones.
        Release(scene);
        SceneManager.UnloadScene(scene);
    }

    public override void UnloadSceneAsync(LoadedScene? scene, OnResponse onResponse)
    {
        if (scene is null) return;
        Release(scene);
        SceneManager.UnloadSceneAsync(scene, onResponse);
    }

    private SceneInfo FindScene(string sceneKey)
    {
        if (string.IsNullOrEmpty(sceneKey)) throw new ArgumentNullException(nameof(sceneKey));
        // Scenes are looked up by lower-case key, so the case of sceneKey doesn't matter.
        return Manifest.SceneInfos.GetValueOrDefault(sceneKey.ToLowerInvariant())
            ?? throw new KeyNotFoundException($"The manifest has no scene '{sceneKey}'. (Parameter 'sceneKey')");
    }

    /// <summary>First what the scene needs, then its own bundle, then the scene.</summary>
    private void Load(LoadSceneRequest request, SceneInfo scene)
    {
        var previous = Prepare(request, scene);
        // Without dependencies the load begins with the bundle, and its progress starts at 0.5.
        if (scene.Dependencies!.Count == 0)
        {
            LoadBundle();
            return;
        }

        // The three steps fill 0 to 0.5, 0.5 to 0.7 and 0.7 to 1. Halfway through each, the
        // request reports 0.25, 0.6 and 0.85.
        LoadAssets<EngineObject>(
            scene.Dependencies, request.Referrer, response => Continue(response.Error, LoadBundle),
            progress => request.OnProgress!(progress * ProgressPartAssetBundles),
            RequestPriority.Critical, new ReferenceInfo(request.Referrer, scene.Name));

        void LoadBundle()
        {
            // Only now does the new scene hold the shared assets. Released earlier, they could
            // count as unused, and their bundles would be closed just before they are needed
            // again.
            previous.ReleaseShared(this);
            LoadBundles(
                [Manifest.GetBundleBySceneName(scene.Name)], response => Continue(response.Error, Open),
                progress => request.OnProgress!(ProgressPartAssetBundles + (progress * ProgressPartSceneBundle)), true,
                RequestPriority.Critical);
        }

        void Open() => SceneManager.LoadScene(
            request, progress => request.OnProgress!(ProgressPartBundles + (progress * ProgressPartSceneLoad)),
            response => Continue(response.Error, () => request.Complete(response.Object!)));

        // Each step goes on only if the last one succeeded; otherwise the request ends with that
        // error.
        void Continue(Exception? error, Action next)
        {
            if (error is null) next();
            else request.Complete(error);
        }
    }

    /// <summary>Releases what the scenes that give way don't share with the new one.</summary>
    private PreviousScene Prepare(LoadSceneRequest request, SceneInfo scene)
    {
        // An additive load displaces no scene. The default value has no shared names, so
        // ReleaseShared then does nothing.
        if (request.LoadSceneMode != SceneLoadMode.Single) return default;
        var current = SceneManager.CurrentScene;
        var previous = current is null ? null : Manifest.SceneInfos.GetValueOrDefault(current.SceneName.ToLowerInvariant());
        // Copied into a list, because the scenes in it are unloaded one by one further down.
        List<LoadedScene> others = [.. SceneManager.LoadedScenes.Where(loaded => loaded != current)];
        var shared = default(PreviousScene);
        if (previous is not null)
        {
            var reference = current!.GetReferenceInfo();
            var needed = Manifest.GetSceneDependencies(scene).ToHashSet();
            // Splits the old scene's assets by whether the new scene needs them. If the old one
            // needs a and b, and the new one b and c, then a is released at once and b is left for
            // ReleaseShared.
            var groups = Manifest.GetSceneDependencies(previous).ToLookup(needed.Contains, asset => asset.Name);
            shared = new PreviousScene([.. groups[true]], reference);
            Unload([.. groups[false]], reference);
        }

        foreach (var other in others) UnloadScene(other);
        // When the same scene is loaded again its bundle stays open.
        if (previous is not null && previous != scene) UnloadSceneBundle(previous);
        return shared;
    }

    /// <summary>The last of several that were opened by the same request lets go of what they need.</summary>
    private void Release(LoadedScene scene)
    {
        if (Manifest.SceneInfos.GetValueOrDefault(scene.SceneName.ToLowerInvariant()) is not { } info) return;
        var reference = scene.GetReferenceInfo();
        // Scenes with the same name and reference share one hold on their assets. With two of them
        // loaded, unloading the first releases nothing and unloading the second releases all.
        if (SceneManager.LoadedScenes.Count(loaded =>
            loaded.SceneName == scene.SceneName && loaded.GetReferenceInfo().Equals(reference)) != 1)
        {
            return;
        }
        Unload([.. Manifest.GetSceneDependencies(info).Select(asset => asset.Name)], reference);
        UnloadSceneBundle(info);
    }

    private void UnloadSceneBundle(SceneInfo scene) => UnloadBundles([Manifest.GetBundleBySceneName(scene.Name)], false);

    /// <summary>What the scene that gives way has in common with the new one: it lets go of it once the new one holds it.</summary>
    private readonly record struct PreviousScene(IReadOnlyCollection<string>? Shared, ReferenceInfo Reference)
    {
        public void ReleaseShared(ManifestResourceProvider provider)
        {
            if (Shared is not null) provider.Unload(Shared, Reference);
        }
    }
}
