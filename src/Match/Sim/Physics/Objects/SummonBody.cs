using Engine;
using Engine.Physics;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Physics.Objects;

/// <summary>The body of a summoned thing. Kinds with a look or a shape of their own derive from it.</summary>
public class SummonBody : GameplayObject, ISummonBody
{
    /// <summary>Seconds for which a client still shows it after its end.</summary>
    public float DeathDuration;
    public Collider? Collider;
    public TargetBehaviour? TargetCollider;
    public Transform? CenterPoint;

    [Authored]
    public bool IgnoreRaycast { get; set; }

    public ITharnTarget? Target => TargetCollider;

    public Vector3 Position => Transform.Position;

    public Quaternion Rotation => Transform.Rotation;

    public Vector3 Center => CenterPoint?.Position ?? Position;

    public Vector3 GetClosestPointTo(Vector3 point) => Collider?.ClosestPoint(point) ?? Position;

    public virtual void InitView(GameState state, uint clientId, uint summonId, Summon summon)
    {
    }

    public virtual void UpdateView(GameState state, uint summonId) => PlaceAt(state, summonId);

    public virtual void KillView()
    {
    }

    public virtual void UpdateBody(GameState state, uint summonId, Summon summon)
    {
        EntityId = summonId;
        PlaceAt(state, summonId);
        if (TargetCollider is not null)
        {
            TargetCollider.EntityId = summonId;
            state.WorldState[summonId]!.AddAimAssist().TargetType = TargetType.Summon;
        }
    }

    protected override void OnCreated() => Type = GameObjectType.Summon;

    private void PlaceAt(GameState state, uint summonId)
    {
        if (state.WorldState.CTransform[summonId] is { } place) Place(place.Position, place.Rotation);
    }
}

/// <summary>A ball that stops shots, as large as the rule book says.</summary>
public class ShieldSummonBody : SummonBody
{
    private SphereCollider? _sphere;

    public override void UpdateBody(GameState state, uint summonId, Summon summon)
    {
        base.UpdateBody(state, summonId, summon);
        if (_sphere is not null && state.RuleBook.SummonShieldRules[summon.RulesId] is { } rules) _sphere.Radius = rules.Radius;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _sphere = Collider as SphereCollider;
    }
}
