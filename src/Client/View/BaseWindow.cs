using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.View;

/// <summary>
/// Base of all screens: loads the screen's template, whose root carries the widget <typeparamref name="T"/>, and shows, hides and
/// ends it. A screen binds its widget in <see cref="OnWidgetInstantiate"/>.
/// </summary>
public abstract class BaseWindow<T> : IWindow, ILayerSettableWindow, IDisposable where T : Component
{
    private const float DisposeDelay = 1;

    private readonly IPrefabsProvider _prefabsProvider;
    private readonly string _screenId;
    private readonly Dictionary<string, IAsyncResult<SceneObject>?> _resourcesRequests = [];
    private IAsyncResult<SceneObject>? _asyncResult;
    private SceneObject? _screen;
    private T? _widget;
    private OffersPopupCloseAnimation? _wayOut;
    private int _layer;
    private string _stateId = "";

    /// <param name="screenId">The template's name.</param>
    /// <param name="blockRaycast">The pointer does not reach what lies below.</param>
    /// <param name="uiPoolManager">Where the screen needs pools; it is not ready before they are.</param>
    /// <param name="resourceIds">Further templates that the screen needs.</param>
    protected BaseWindow(
        IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, string screenId, bool blockRaycast,
        IUiPoolManager? uiPoolManager = null, params ReadOnlySpan<string> resourceIds)
    {
        (_prefabsProvider, _screenId) = (prefabsProvider, screenId);
        var parent = uiRootProvider.UiRoot.Transform;
        ScreenParent = prefabsProvider.CommonPrefabHub?.ScreenParent?.Instantiate(parent) ?? PlainRoots.MakeScreenParent(parent);
        ScreenParent.Name = GetType().Name;
        ScreenParent.Active = false;
        if (ScreenParent.GetComponent<InputArea>() is { } blocker) blocker.Enabled = blockRaycast;
        _asyncResult = prefabsProvider.GetPrefabAsync(screenId, ScreenParent);
        foreach (var id in resourceIds) _resourcesRequests[id] = prefabsProvider.GetPrefabAsync(id, ScreenParent);
        uiRootProvider.TouchIndicationWidget?.Transform.SetAsLastSibling();
        UIPoolManager = uiPoolManager;
    }

    public virtual bool IsReady
    {
        get
        {
            if (_widget is null) TryFinishLoading();
            return _widget is not null;
        }
    }

    public bool IsShown { get; protected set; }

    public virtual int Layer
    {
        get => _layer;
        set
        {
            _layer = value;
            ScreenParent.Transform.SiblingIndex = value;
        }
    }

    protected IUiPoolManager? UIPoolManager { get; }

    /// <summary>The window's root, with the name of its class. What the screen loads lives as long as this.</summary>
    protected SceneObject ScreenParent { get; }

    protected IHeatmapHelper? HeatmapHelper { get; private set; }

    protected T Widget => _widget ?? throw new InvalidOperationException($"{GetType().Name} is not ready yet.");

    public virtual void TrackHeatmap(IHeatmapHelper heatmapHelper, string stateId) => (HeatmapHelper, _stateId) = (heatmapHelper, stateId);

    public virtual void Show()
    {
        HeatmapHelper?.ChangeWindow(ScreenParent.Name);
        // One that is still on its way out begins anew.
        if (!IsShown) ScreenParent.Active = false;
        ScreenParent.Active = true;
        IsShown = true;
    }

    public virtual void Hide()
    {
        if (IsShown) HeatmapHelper?.ChangeWindow(_stateId);
        DeactivateScreen();
    }

    public virtual void Clear()
    {
    }

    public virtual void Dispose()
    {
        DeactivateScreen();
        if (_widget is not null) OnWidgetDestroy();
        // Whatever still runs on it may end first.
        ScreenParent.Destroy(DisposeDelay);
    }

    protected virtual void DeactivateScreen()
    {
        if (!IsShown)
        {
            ScreenParent.Active = false;
            return;
        }

        IsShown = false;
        if (_wayOut is null) Leave();
        else _wayOut.Hide(Leave);
    }

    /// <summary>Nothing of the window is seen any more.</summary>
    protected virtual void OnGone()
    {
    }

    /// <summary>The widget is there; the window is still hidden.</summary>
    protected virtual void OnWidgetInstantiate()
    {
    }

    protected virtual void OnWidgetDestroy()
    {
    }

    /// <summary>Has another screen's template loaded meanwhile, so that it opens at once.</summary>
    protected void LoadAhead(string screenId) => _prefabsProvider.GetPrefabAsync(screenId, ScreenParent);

    /// <summary>One of the further templates; null where it could not be loaded.</summary>
    protected SceneObject? GetResourceById(string resourceId) =>
        _resourcesRequests.GetValueOrDefault(resourceId) is { AsyncResultType: AsyncResultType.Complete } request ? request.Result : null;

    private void Leave()
    {
        ScreenParent.Active = false;
        OnGone();
    }

    private void TryFinishLoading()
    {
        if (ScreenParent.IsDestroyed || _asyncResult is { AsyncResultType: AsyncResultType.InProgress }) return;
        foreach (var request in _resourcesRequests.Values)
        {
            if (request is { AsyncResultType: AsyncResultType.InProgress }) return;
        }

        if (UIPoolManager is { IsReady: false }) return;
        var template = _asyncResult is { AsyncResultType: AsyncResultType.Complete } result ? result.Result : null;
        if (template?.GetComponent<T>() is null)
        {
            // Who loads templates has said what is wrong with a file.
            if (template is not null) Log.Error($"\"{_screenId}\" has no {typeof(T).Name} on its root.");
            // Better a bare screen than a game that waits for ever.
            Log.Warning($"{GetType().Name} is shown bare, without \"{_screenId}\".");
            template = BareTemplates.Make(typeof(T));
        }

        _screen = template.Instantiate(ScreenParent.Transform);
        _widget = _screen.GetComponent<T>();
        _wayOut = _screen.GetComponent<OffersPopupCloseAnimation>();
        _asyncResult = null;
        OnWidgetInstantiate();
    }
}
