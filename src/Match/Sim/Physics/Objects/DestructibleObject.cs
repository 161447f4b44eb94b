/*
 * Gives the rules a breakable obstacle's settings and a switch for its collider. Look and
 * obstruction are separate: SetState only drives the animator, GeometrySetActive only the
 * collider's scene object, so a change that concerns both takes two calls.
 */
using Engine;
using Engine.Physics;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Stands in the way until it is broken.</summary>
public sealed class DestructibleObject : GameplayObject, IDestructibleObject
{
    /// <summary>
    /// Each state maps to the id of its own name, so renaming a member also changes the trigger
    /// that the animator must know.
    /// </summary>
    private static readonly Dictionary<DestructibleState, int> Triggers =
        Enum.GetValues<DestructibleState>().ToDictionary(state => state, state => NameId.Of(state.ToString()));

    /// <summary>
    /// Differs from Normal, so a first SetState(Normal) still fires its trigger; repeating a state
    /// does nothing.
    /// </summary>
    private DestructibleState _currentState = DestructibleState.NotInit;

    public Animator? Animator;
    public Collider? Geometry;
    public OverlapShapeBehaviour? EffectTrigger;

    [Authored]
    public float MaxHp { get; set; }

    [Authored]
    public int Size { get; set; }

    [Authored]
    public float RestoreTime { get; set; }

    [Authored]
    public DestructibleState StartState { get; set; }

    public Vector3 Position => Transform.Position;

    IOverlapShape? IDestructibleObject.Trigger => EffectTrigger;

    /// <summary>Plays the animation that is named after the state.</summary>
    public void SetState(DestructibleState state)
    {
        if (_currentState != state)
        {
            _currentState = state;
            Animator?.SetTrigger(Triggers[state]);
        }
    }

    public void GeometrySetActive(bool isActive)
    {
        if (Geometry is not null) Geometry.SceneObject.Active = isActive;
    }

    protected override void OnCreated() => Type = GameObjectType.DestructibleObject;
}
