using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Where a team comes into the fight and heals.</summary>
public sealed class SpawnZone : GameplayObject, ISpawnZone
{
    public OverlapShapeBehaviour? HealTrigger;
    public Transform[] SpawnPoints = [];

    public IReadOnlyList<ITransform> SpawnPositions { get; private set; } = [];

    IOverlapShape? ISpawnZone.HealTrigger => HealTrigger;

    protected override void OnCreated()
    {
        Type = GameObjectType.SpawnZone;
        SpawnPositions = GlobalTransform.Wrap(SpawnPoints);
    }
}

/// <summary>Hides creatures that stand in it, and is seen through by the player who does.</summary>
public sealed class Bush : GameplayObject, IBush
{
    private Material? _defaultMaterial;
    private bool _isTransparent;

    [Authored]
    private MeshRenderer[] _bushRenderers = [];

    [Authored]
    private bool _disableShadowsWhenTransparent = true;

    [Authored]
    private Material? _transparentMaterial = null;

    public OverlapShapeBehaviour? EffectTrigger;

    [Authored]
    public int Size { get; set; }

    public Vector3 Position => Transform.Position;

    IOverlapShape? IBush.Trigger => EffectTrigger;

    public void SetTransparent(bool isTransparent)
    {
        if (isTransparent == _isTransparent) return;

        _isTransparent = isTransparent;
        foreach (var renderer in _bushRenderers)
        {
            renderer.SharedMaterial = isTransparent ? _transparentMaterial : _defaultMaterial;
            if (_disableShadowsWhenTransparent) renderer.CastsShadows = !isTransparent;
        }
    }

    protected override void OnCreated()
    {
        Type = GameObjectType.Bush;
        _defaultMaterial = _bushRenderers.Length > 0 ? _bushRenderers[0].SharedMaterial : null;
        foreach (var renderer in _bushRenderers) renderer.LaterMaterial = _transparentMaterial;
    }
}

/// <summary>Rises in two states and hurts who stands in it. Durations in seconds.</summary>
public sealed class DamageZone : GameplayObject, IDamageZone
{
    private static readonly int EffectsTrigger = NameId.Of("Effects");

    private bool _isEffectsActive;

    public OverlapShapeBehaviour? EffectTrigger;
    public Animator? Animator;

    /// <summary>What shows the zone.</summary>
    public Transform? Visual;

    /// <summary>Seconds that the change from the first height to the second takes.</summary>
    public float Duration;

    [Authored]
    public float FirstStateDuration { get; set; }

    [Authored]
    public float SecondStateDuration { get; set; }

    [Authored]
    public float FirstStateHeight { get; set; }

    [Authored]
    public float SecondStateHeight { get; set; }

    [Authored]
    public float EffectsInterval { get; set; }

    public float Speed => (SecondStateHeight - FirstStateHeight) / Numbers.ToInt32(Duration * GameState.Hz);

    public Vector3 Position
    {
        get => EffectTrigger?.Transform.LocalPosition ?? Vector3.Zero;
        set
        {
            if (EffectTrigger is not null) EffectTrigger.Transform.LocalPosition = value;
        }
    }

    /// <summary>For the view: whether the zone was shown as active; unset at first.</summary>
    public bool? IsActive { get; set; }

    IOverlapShape? IDamageZone.Trigger => EffectTrigger;

    /// <summary>Starts the effects, once for each zone.</summary>
    public void SetEffects()
    {
        if (!_isEffectsActive)
        {
            _isEffectsActive = true;
            Animator?.SetTrigger(EffectsTrigger);
        }
    }

    public void SetPosition(float height)
    {
        if (Visual is not null) Visual.LocalPosition = Visual.LocalPosition with { Y = height };
    }

    protected override void OnCreated() => Type = GameObjectType.DamageZone;
}

/// <summary>The round area around a team's spawn. A client's component on or below it shows the walls.</summary>
public sealed class SafeZone : GameplayObject, ISafeZone
{
    private readonly HashSet<ITharnBody> _tharnsInZone = new(16);
    private ISafeZoneEffects? _effects;
    private Vector3? _position;
    private float _cameraDistance;

    [Authored]
    public float Radius { get; set; } = 55f;

    public Vector3 Position => _position ??= Transform.Position;

    public bool IsInited { get; private set; }

    public bool IsAllyZone { get; private set; }

    /// <summary>Height does not matter; the rim belongs to the zone.</summary>
    public bool Contains(Vector3 point) => Vectors.HorizontalDistanceSquared(point, Position) <= Radius * Radius;

    /// <summary>Shows the zone in the colours of the player's friends or enemies.</summary>
    public void FirstInit(bool isAlly)
    {
        _effects = SceneObject.GetComponentInChildren<ISafeZoneEffects>();
        _effects?.Init(isAlly);
        IsAllyZone = isAlly;
        IsInited = true;
    }

    /// <summary>Tells coming and going once each, and shows it.</summary>
    public SafeZonePresentState IsTharnInZone(ITharnBody body)
    {
        if (Contains(body.Position))
        {
            if (!_tharnsInZone.Add(body)) return SafeZonePresentState.InZone;

            _effects?.OnEnterZone(body);
            return SafeZonePresentState.EnterZone;
        }

        if (!_tharnsInZone.Remove(body)) return SafeZonePresentState.OffZone;

        _effects?.OnExitZone(body);
        return SafeZonePresentState.ExitZone;
    }

    public void UpdateView(Vector3 cameraPosition)
    {
        var distance = Vector3.Distance(cameraPosition, Transform.Position);
        if (distance != _cameraDistance)
        {
            _cameraDistance = distance;
            _effects?.OnChangeDistance(distance);
        }
    }
}
