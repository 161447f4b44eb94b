using Engine;
using Engine.Physics;

namespace Tharn.Sim.Physics.Objects;

/// <summary>A point to aim at, with a collider that only targeting rays meet.</summary>
public sealed class TargetBehaviour : GameplayObject, ITharnTarget
{
    private readonly List<TargetBehaviour> _children = [];

    [Authored]
    public bool IsAutoAimEnabled { get; set; } = true;

    public Vector3 Center => Transform.Position;

    public ITharnTarget? Parent { get; private set; }

    public IReadOnlyList<ITharnTarget> Children => _children;

    int ITharnTarget.Layer
    {
        get => Layer;
        set => MoveToLayer(value);
    }

    public void AddChild(TargetBehaviour target)
    {
        _children.Add(target);
        target.Parent = this;
    }

    /// <summary>For templates too: the map's shared geometry is built from them.</summary>
    protected override void OnLoaded() => SceneObject.Layer = LayerIds.Targeting;

    protected override void OnCreated()
    {
        Type = GameObjectType.AimTarget;
        MoveToLayer(LayerIds.Targeting);
    }

    private void MoveToLayer(int layer)
    {
        SceneObject.Layer = layer;
        GetComponent<Collider>()?.LayerChanged();
    }
}
