namespace VX.ResourceSystem;

/// <summary>A handle that its caller keeps while a provider puts another request in place of one that failed.</summary>
public sealed class LoadAssetRequestWrapper<T> : LoadAssetRequest<T> where T : class
{
    public LoadAssetRequestWrapper(LoadAssetRequest<T> inner)
        : base(inner.AssetKey, inner.ReferenceInfo, inner.Response, inner.OnProgress, inner.Priority, inner.LoadMode) =>
            SetInnerRequest(inner);

    public LoadAssetRequest<T> InnerRequest => (LoadAssetRequest<T>)Target;

    public void SetInnerRequest(LoadAssetRequest<T> inner) => StandFor(inner);
}

/// <inheritdoc cref="LoadAssetRequestWrapper{T}"/>
public sealed class LoadSubAssetRequestWrapper<T> : LoadSubAssetRequest<T>
{
    public LoadSubAssetRequestWrapper(LoadSubAssetRequest<T> inner)
        : base(inner.Response, inner.OnProgress, inner.Priority, inner.LoadMode) => SetInnerRequest(inner);

    public LoadSubAssetRequest<T> InnerRequest => (LoadSubAssetRequest<T>)Target;

    public void SetInnerRequest(LoadSubAssetRequest<T> inner) => StandFor(inner);
}

/// <inheritdoc cref="LoadAssetRequestWrapper{T}"/>
public sealed class LoadSceneRequestWrapper : LoadSceneRequest
{
    public LoadSceneRequestWrapper(LoadSceneRequest inner)
        : base(inner.SceneKey, inner.LoadSceneMode, inner.Response, inner.OnProgress, inner.Priority, inner.LoadMode,
            inner.AllowSceneActivation) =>
        SetInnerRequest(inner);

    public LoadSceneRequest InnerRequest => (LoadSceneRequest)Target;

    public override bool AllowSceneActivation
    {
        get => InnerRequest.AllowSceneActivation;
        set => InnerRequest.AllowSceneActivation = value;
    }

    public void SetInnerRequest(LoadSceneRequest inner) => StandFor(inner);
}
