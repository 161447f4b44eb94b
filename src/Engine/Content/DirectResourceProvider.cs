namespace Engine;

/// <summary>
/// Serves templates, assets and scenes straight from the content files, without building bundles first: for headless processes,
/// tests, and whoever edits content.
/// </summary>
public sealed class DirectResourceProvider : IResourceProvider
{
    private readonly Task<ContentLibrary> _opening;
    private readonly Runtime _runtime;

    public DirectResourceProvider(ContentLibrary library, Runtime runtime) : this(Task.FromResult(library), runtime) =>
        runtime.Content ??= library;

    /// <param name="opening">
    /// The files may still be in the making. Nothing can be loaded before whoever opens them has given them to the runtime.
    /// </param>
    public DirectResourceProvider(Task<ContentLibrary> opening, Runtime runtime) => (_opening, _runtime) = (opening, runtime);

    public bool IsInitialized => _opening.IsCompletedSuccessfully && _runtime.Content is not null;

    private ContentLibrary Library => _opening.GetAwaiter().GetResult();

    public SceneObject? GetPrefabSync(string id, SceneObject referrer) => GetAsset<SceneObject>(id, referrer);

    public IAsyncResult<SceneObject>? GetPrefabAsync(string id, SceneObject referrer) => GetAssetAsync<SceneObject>(id, referrer);

    public T? GetAsset<T>(string id, SceneObject referrer) where T : class
    {
        try
        {
            if (referrer.IsGone()) throw new ArgumentException($"Nobody alive asks for \"{id}\".");
            return Library.Load<T>(id);
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            return null;
        }
    }

    public IAsyncResult<T>? GetAssetAsync<T>(string id, SceneObject referrer) where T : class
    {
        if (referrer.IsGone())
        {
            EngineLog.Error("Error to create refferer with id = " + id);
            return null;
        }

        return Library.IsAwaited(id) ? new AwaitedAsset<T>(this, id, referrer)
            : GetAsset<T>(id, referrer) is { } asset ? AsyncResult<T>.Completed(asset) : AsyncResult<T>.Failed(null);
    }

    public SceneLoad LoadSceneAsync(string sceneName, SceneLoadMode loadSceneMode, Action<LoadedScene?, Exception?>? response)
    {
        var load = _runtime.Scenes.LoadAsync(sceneName, loadSceneMode);
        load.Completed += done => response?.Invoke(done.Scene is null ? null : new LoadedScene(sceneName, done.Scene), done.Exception);
        return load;
    }

    void IResourceProvider.LoadSceneAsync(string sceneName, SceneLoadMode loadSceneMode, Action<LoadedScene?, Exception?>? response) =>
        LoadSceneAsync(sceneName, loadSceneMode, response);

    public LoadedScene LoadSceneSync(string sceneName, SceneLoadMode loadSceneMode) =>
        new(sceneName, _runtime.Scenes.Load(sceneName, loadSceneMode));

    public void UnloadScene(LoadedScene loadedScene) => _runtime.Scenes.Unload(loadedScene.Scene);

    public void UnloadUnused()
    {
        // Texts are small and templates are shared: keeping them costs less than reading them again.
    }

    public string DumpState() => $"{Library.Keys.Count} content files";

    public void Dispose()
    {
    }

    /// <summary>Loads a file that is still in the making as soon as it is there and somebody looks.</summary>
    private sealed class AwaitedAsset<T>(DirectResourceProvider provider, string id, SceneObject referrer) : AsyncResult<T> where T : class
    {
        public override AsyncResultType AsyncResultType
        {
            get
            {
                if (base.AsyncResultType == AsyncResultType.InProgress && !provider.Library.IsAwaited(id))
                {
                    Result = provider.GetAsset<T>(id, referrer);
                    base.AsyncResultType = Result is null ? AsyncResultType.Error : AsyncResultType.Complete;
                }

                return base.AsyncResultType;
            }
        }
    }
}
