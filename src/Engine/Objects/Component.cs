namespace Engine;

/// <summary>
/// Behaviour or data that sits on a scene object. Override the steps you need: the runtime calls only those that are overridden.
/// Order: loaded, created, enabled, started, then update and late update each frame, disabled, destroyed.
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? _sceneObject;
    private bool _enabled = true;

    internal ComponentClass Class { get; }

    internal ComponentLife Life { get; set; }

    internal int UpdateSlot { get; set; } = -1;

    internal int LateUpdateSlot { get; set; } = -1;

    internal int TrackedSlot { get; set; } = -1;

    protected Component() => Class = ComponentClass.Of(GetType());

    /// <summary>The object that this component sits on. Not there yet while the constructor runs.</summary>
    public SceneObject SceneObject => _sceneObject ?? throw new InvalidOperationException($"{GetType().Name} is on no scene object yet.");

    public Transform Transform => SceneObject.Transform;

    /// <summary>The rectangle of an object on a canvas; null for others.</summary>
    public RectTransform? Rect => SceneObject.Transform as RectTransform;

    public override string Name
    {
        get => _sceneObject?.Name ?? "";
        set => SceneObject.Name = value;
    }

    [Authored]
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;
            _enabled = value;
            _sceneObject?.RefreshSwitch(this);
        }
    }

    public bool IsActiveAndEnabled => _enabled && _sceneObject is { ActiveInHierarchy: true };

    public Runtime Runtime => SceneObject.Runtime;

    protected FrameClock Clock => SceneObject.Runtime.Clock;

    /// <summary>All authored values are set, but other objects of the file may not be ready. Runs for templates too.</summary>
    protected virtual void OnLoaded()
    {
    }

    /// <summary>Runs once when the object comes into a scene, also under an inactive parent.</summary>
    protected virtual void OnCreated()
    {
    }

    protected virtual void OnEnabled()
    {
    }

    /// <summary>Runs once, before the first update.</summary>
    protected virtual void OnStarted()
    {
    }

    protected virtual void OnUpdate()
    {
    }

    protected virtual void OnLateUpdate()
    {
    }

    protected virtual void OnDisabled()
    {
    }

    protected virtual void OnDestroyed()
    {
    }

    /// <summary>The size of this object's rectangle changed.</summary>
    protected virtual void OnRectChanged()
    {
    }

    protected virtual void OnApplicationFocus(bool hasFocus)
    {
    }

    protected virtual void OnApplicationPause(bool isPaused)
    {
    }

    protected virtual void OnApplicationQuit()
    {
    }

    public T AddComponent<T>() where T : Component => SceneObject.AddComponent<T>();

    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class =>
        SceneObject.GetComponentInChildren<T>(includeInactive);

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class =>
        SceneObject.GetComponentsInChildren<T>(includeInactive);

    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class => SceneObject.GetComponentInParent<T>(includeInactive);

    /// <summary>Removes only this component, at the end of the frame. The object stays.</summary>
    public void Destroy(float delay = 0)
    {
        if (!IsDestroyed) SceneObject.Runtime.DestroyLater(this, delay);
    }

    public void DestroyNow()
    {
        if (!IsDestroyed) SceneObject.Remove(this);
    }

    /// <summary>Not <see cref="Enum.HasFlag"/>, which makes garbage until its caller has been optimised.</summary>
    internal bool Is(ComponentLife life) => (Life & life) != 0;

    /// <summary>A step that fails is logged and does not keep the others from running.</summary>
    internal void Run(Step step)
    {
        try
        {
            switch (step)
            {
                case Step.Loaded: OnLoaded(); break;
                case Step.Created: OnCreated(); break;
                case Step.Enabled: OnEnabled(); break;
                case Step.Started: OnStarted(); break;
                case Step.Update: OnUpdate(); break;
                case Step.LateUpdate: OnLateUpdate(); break;
                case Step.Disabled: OnDisabled(); break;
                case Step.Destroyed: OnDestroyed(); break;
                case Step.RectChanged: OnRectChanged(); break;
                case Step.Focused: OnApplicationFocus(true); break;
                case Step.Unfocused: OnApplicationFocus(false); break;
                case Step.Paused: OnApplicationPause(true); break;
                case Step.Resumed: OnApplicationPause(false); break;
                case Step.Quit: OnApplicationQuit(); break;
            }
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    internal void AttachTo(SceneObject sceneObject) => _sceneObject = sceneObject;

    internal void MarkDestroyed() => IsDestroyed = true;
}

[Flags]
internal enum ComponentLife
{
    None = 0,
    Created = 1,
    On = 2,
    Started = 4,
    WaitsForStart = 8,
}

internal enum Step
{
    Loaded,
    Created,
    Enabled,
    Started,
    Update,
    LateUpdate,
    Disabled,
    Destroyed,
    RectChanged,
    Focused,
    Unfocused,
    Paused,
    Resumed,
    Quit,
}
