using Engine;

namespace VX.ResourceSystem;

/// <summary>A scene on its way.</summary>
public class LoadSceneRequest : ResourceRequest<LoadedScene>
{
    private volatile bool _allowSceneActivation;
    private SceneLoad? _asyncOperation;

    public LoadSceneRequest(
        string sceneName, SceneLoadMode loadSceneMode, OnResponse<LoadedScene> onResponse, OnProgress? onProgress, RequestPriority priority,
        LoadMode loadMode, bool allowSceneActivation) : base(onResponse, onProgress, priority)
    {
        (SceneName, SceneKey, LoadSceneMode, LoadMode) = (sceneName, sceneName.ToLowerInvariant(), loadSceneMode, loadMode);
        _allowSceneActivation = allowSceneActivation;
        Referrer = new LoadSceneRequestReferrer(this);
    }

    /// <summary>In lower case.</summary>
    public string SceneKey { get; }

    public string SceneName { get; }

    public LoadSceneRequestReferrer Referrer { get; }

    public SceneLoadMode LoadSceneMode { get; }

    public LoadMode LoadMode { get; }

    /// <summary>While off, everything is read but nothing appears.</summary>
    public virtual bool AllowSceneActivation
    {
        get => _allowSceneActivation;
        set
        {
            _allowSceneActivation = value;
            UpdateAllowSceneActivationFlag();
        }
    }

    internal SceneLoad AsyncOperation
    {
        set
        {
            _asyncOperation = value;
            UpdateAllowSceneActivationFlag();
        }
    }

    public void UpdateAllowSceneActivationFlag()
    {
        if (_asyncOperation is { } operation) operation.AllowsActivation = _allowSceneActivation;
    }

    public override string GetKey() => SceneKey;
}

/// <summary>Keeps what a scene needs, from the wish for it until the scene is gone.</summary>
public sealed class LoadSceneRequestReferrer(LoadSceneRequest loadSceneRequest) : IReferrer
{
    private volatile int _loadedAtFrame;

    public LoadSceneRequest LoadSceneRequest => loadSceneRequest;

    public void SetLoadingFinished() => _loadedAtFrame = Common.Engine.CoroutineManager.FrameCount;

    public bool IsDisposed()
    {
        if (loadSceneRequest.IsCanceled) return true;
        if (loadSceneRequest.IsInProgress) return false;
        if (loadSceneRequest.HasErrors) return true;
        // One that waits for its turn needs its bundles as well.
        if (loadSceneRequest.Resource is not { } loaded) return false;
        return !loaded.Scene.IsLoaded && _loadedAtFrame != Common.Engine.CoroutineManager.FrameCount;
    }
}

/// <summary>A scene that was loaded through a provider; hand it back to unload it.</summary>
public sealed class LoadedScene : Engine.LoadedScene
{
    public LoadedScene(LoadSceneRequest sceneRequest, Scene scene) : this(sceneRequest.SceneName, sceneRequest.Referrer, scene)
    {
    }

    public LoadedScene(string sceneName, IReferrer sceneReferrer, Scene scene) : base(sceneName, scene)
    {
        SceneReferrer = sceneReferrer;
        (sceneReferrer as LoadSceneRequestReferrer)?.SetLoadingFinished();
    }

    public IReferrer SceneReferrer { get; }

    public ReferenceInfo GetReferenceInfo() => new(SceneReferrer, SceneName);
}
