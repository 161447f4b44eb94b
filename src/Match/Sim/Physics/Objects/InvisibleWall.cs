namespace Tharn.Sim.Physics.Objects;

/// <summary>Marks a collider that shots meet as a wall nobody sees.</summary>
public sealed class InvisibleWall : GameplayObject
{
    protected override void OnCreated() => Type = GameObjectType.InvisibleWall;
}
