using System.Diagnostics;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Startup;

/// <summary>
/// Shows one main scene at a time, the lobby or a battle's map, and others beside it. Ask <see cref="IsLoading"/> once a frame.
/// </summary>
public interface IWorld3DView
{
    bool IsLoading { get; }

    /// <summary>The main scene's name; null where there is none.</summary>
    string? SceneName { get; }

    void LoadWorldAsync(string sceneName);

    /// <param name="mapId">The number that the rules know the map by.</param>
    void LoadWorldAsync(int mapId);

    /// <summary>A battle is over: its map goes, so that even the next battle on the same map begins with a whole one.</summary>
    void UnloadWorld();

    IAsyncResult<LoadedScene> LoadWorldAdditiveAsync(string sceneName);

    void UnloadAdditiveWorld(LoadedScene scene);

    void ActivateAdditiveScene(LoadedScene scene);

    void SetActiveMainScene();

    /// <summary>Looks at the roots only. Null, and a line in the log, where none has it.</summary>
    T? GetComponentInMainScene<T>() where T : class;

    T? GetComponentInScene<T>(LoadedScene loadedScene) where T : class;
}

public sealed class World3DView(IResourceProvider resourceProvider, IMapDb mapDb) : IWorld3DView
{
    private LoadedScene? _currentScene;
    private string _requestedSceneName = "";

    public bool IsLoading { get; private set; }

    public string? SceneName => _currentScene?.SceneName;

    public void LoadWorldAsync(string sceneName)
    {
        if (IsLoading)
        {
            Log.Error(_requestedSceneName + " scene loading is in progress already");
            return;
        }

        if (_currentScene?.SceneName == sceneName)
        {
            Log.Error(_requestedSceneName + " already loaded! You are trying to load the same scene");
            return;
        }

        IsLoading = true;
        Log.Info(sceneName + " loading started");
        UnloadWorld();
        _requestedSceneName = sceneName;
        var reminder = RemindOf(sceneName);
        resourceProvider.LoadSceneAsync(sceneName, SceneLoadMode.Additive, (scene, error) =>
        {
            reminder.Kill();
            IsLoading = false;
            _currentScene = scene;
            if (scene is null)
            {
                // Whoever wants something of the scene sees that it is not there, and goes back.
                Log.Exception(error ?? new InvalidOperationException($"{sceneName} did not load."));
                return;
            }

            SetActiveMainScene();
            resourceProvider.UnloadUnused();
            Log.Info(sceneName + " loading complete");
        });
    }

    public void LoadWorldAsync(int mapId)
    {
        if (mapDb.GetSettings(mapId) is not { } map) return;
        // The match before was gone before anybody saw it; another one on the same map needs it as new.
        if (!IsLoading && map.RenderSceneName == SceneName) UnloadWorld();
        LoadWorldAsync(map.RenderSceneName);
    }

    public void UnloadWorld()
    {
        if (_currentScene is not null) resourceProvider.UnloadScene(_currentScene);
        _currentScene = null;
    }

    public IAsyncResult<LoadedScene> LoadWorldAdditiveAsync(string sceneName)
    {
        if (IsLoading)
        {
            Log.Error($"Additive scene {_requestedSceneName} is loading");
            return AsyncResult<LoadedScene>.Failed(null);
        }

        IsLoading = true;
        Log.Info(sceneName + " additive loading has been started");
        var result = new AsyncResult<LoadedScene>();
        resourceProvider.LoadSceneAsync(sceneName, SceneLoadMode.Additive, (scene, error) =>
        {
            IsLoading = false;
            (result.Result, result.Exception) = (scene, error);
            result.AsyncResultType = scene is null ? AsyncResultType.Error : AsyncResultType.Complete;
            if (scene is not null) Log.Info(sceneName + " loading complete");
            else if (error is not null) Log.Exception(error);
        });
        return result;
    }

    public void UnloadAdditiveWorld(LoadedScene scene)
    {
        resourceProvider.UnloadScene(scene);
        resourceProvider.UnloadUnused();
    }

    public void ActivateAdditiveScene(LoadedScene scene) => Runtime.Current.Scenes.Active = scene.Scene;

    public void SetActiveMainScene()
    {
        if (_currentScene is not null) ActivateAdditiveScene(_currentScene);
    }

    public T? GetComponentInMainScene<T>() where T : class
    {
        if (_currentScene is not null) return GetComponentInScene<T>(_currentScene);
        Log.Error("There is no scene");
        return null;
    }

    public T? GetComponentInScene<T>(LoadedScene loadedScene) where T : class
    {
        if (IsLoading)
        {
            Log.Error("Scene loading is in progress");
            return null;
        }

        foreach (var root in loadedScene.Scene.Roots)
        {
            if (root.GetComponent<T>() is { } component) return component;
        }

        Log.Error($"Can't find map component of type {typeof(T).Name} in scene {loadedScene.SceneName}");
        return null;
    }

    /// <summary>A load that hangs leaves a trace in the log every five seconds.</summary>
    private static Sequence RemindOf(string sceneName)
    {
        var watch = Stopwatch.StartNew();
        return Sequence.New().Unscaled().Wait(5)
            .Call(() => Log.Info($"[World3DView] {sceneName} has been loading for {watch.ElapsedMilliseconds}ms")).Loop();
    }
}
