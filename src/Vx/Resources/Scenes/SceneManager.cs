using System.Collections;
using Engine;
using VX.Common.Engine;

namespace VX.ResourceSystem;

/// <summary>Loads and unloads the scenes of a provider, and knows which are there or on their way.</summary>
public sealed class SceneManager
{
    /// <summary>The last one that replaced all others.</summary>
    public LoadedScene? CurrentScene { get; private set; }

    public List<LoadedScene> LoadedScenes { get; } = [];

    public List<LoadSceneRequest> LoadingRequests { get; } = [];

    /// <summary>Its bundles count as needed from now on.</summary>
    public void BeginSceneLoading(LoadSceneRequest sceneRequest) => LoadingRequests.Add(sceneRequest);

    public LoadedScene LoadScene(LoadSceneRequest sceneRequest)
    {
        try
        {
            var scene = new LoadedScene(sceneRequest, Runtime.Current.Scenes.Load(sceneRequest.SceneName, sceneRequest.LoadSceneMode));
            OnSceneLoaded(sceneRequest, scene);
            return scene;
        }
        catch (Exception mistake)
        {
            LoadingRequests.Remove(sceneRequest);
            throw new InvalidOperationException($"Can't load scene '{sceneRequest.SceneName}'. See console logs for details.", mistake);
        }
    }

    /// <summary>From any thread; it is loaded and answered on the main thread.</summary>
    public void LoadScene(LoadSceneRequest sceneRequest, OnProgress onProgress, OnResponse<LoadedScene> onResponse) =>
        CoroutineManager.Instance.StartCoroutineInMainThread(Load(sceneRequest, onProgress, onResponse));

    public void UnloadScene(LoadedScene scene)
    {
        if (scene.Scene.IsLoaded) Runtime.Current.Scenes.Unload(scene.Scene);
        OnSceneUnloaded(scene);
    }

    public void UnloadSceneAsync(LoadedScene scene, OnResponse onResponse)
    {
        if (scene.Scene.IsLoaded) CoroutineManager.Instance.Dispatch(Unload);
        else Unload();

        void Unload()
        {
            UnloadScene(scene);
            onResponse.Call();
        }
    }

    public bool IsInUse(string sceneKey) =>
        LoadedScenes.Exists(scene => IsSame(scene.SceneName, sceneKey) && !scene.SceneReferrer.IsDisposed())
        || LoadingRequests.Exists(request => IsSame(request.SceneName, sceneKey) && !request.Referrer.IsDisposed());

    /// <summary>Forgets scenes that were unloaded in some other way.</summary>
    public void ClearUnusedScenes()
    {
        LoadedScenes.RemoveAll(scene => scene.SceneReferrer.IsDisposed());
        LoadingRequests.RemoveAll(request => request.Referrer.IsDisposed());
    }

    private static bool IsSame(string name, string other) => name.Equals(other, StringComparison.OrdinalIgnoreCase);

    private IEnumerator Load(LoadSceneRequest sceneRequest, OnProgress onProgress, OnResponse<LoadedScene> onResponse)
    {
        var load = Runtime.Current.Scenes.LoadAsync(sceneRequest.SceneName, sceneRequest.LoadSceneMode);
        sceneRequest.AsyncOperation = load;
        load.Completed += done =>
        {
            onProgress(1);
            if (done.Scene is not { } scene)
            {
                LoadingRequests.Remove(sceneRequest);
                onResponse.Call(done.Exception ?? new InvalidOperationException($"Can't load scene '{sceneRequest.SceneName}'"));
                return;
            }

            var loaded = new LoadedScene(sceneRequest, scene);
            OnSceneLoaded(sceneRequest, loaded);
            onResponse.Call(loaded);
        };
        while (!load.IsDone)
        {
            onProgress(load.Progress);
            yield return null;
        }
    }

    private void OnSceneLoaded(LoadSceneRequest sceneRequest, LoadedScene loadedScene)
    {
        if (sceneRequest.LoadSceneMode == SceneLoadMode.Single)
        {
            CurrentScene = loadedScene;
            LoadedScenes.Clear();
        }

        LoadingRequests.Remove(sceneRequest);
        LoadedScenes.Add(loadedScene);
    }

    private void OnSceneUnloaded(LoadedScene scene)
    {
        if (CurrentScene == scene) CurrentScene = null;
        LoadedScenes.Remove(scene);
    }
}
