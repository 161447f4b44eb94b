namespace Engine;

/// <summary>A scene that was opened through a resource provider; hand it back to unload it.</summary>
public class LoadedScene(string sceneName, Scene scene)
{
    public string SceneName => sceneName;

    public Scene Scene => scene;
}

/// <summary>
/// How game code gets templates, assets and scenes by name. The referrer is the object that needs them: they stay loaded at least
/// as long as it lives.
/// </summary>
public interface IResourceProvider : IDisposable
{
    bool IsInitialized { get; }

    /// <summary>Null, and a line in the log, where the template can't be loaded.</summary>
    SceneObject? GetPrefabSync(string id, SceneObject referrer);

    IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer);

    T? GetAsset<T>(string id, SceneObject referrer) where T : class;

    /// <summary>Null where the referrer is gone.</summary>
    IAsyncResult<T>? GetAssetAsync<T>(string id, SceneObject referrer) where T : class;

    /// <summary>The response gets the scene, or null and the error.</summary>
    void LoadSceneAsync(string sceneName, SceneLoadMode loadSceneMode, Action<LoadedScene?, Exception?>? response);

    LoadedScene LoadSceneSync(string sceneName, SceneLoadMode loadSceneMode);

    void UnloadScene(LoadedScene loadedScene);

    /// <summary>Lets go of what no living referrer needs.</summary>
    void UnloadUnused();

    string DumpState();
}
