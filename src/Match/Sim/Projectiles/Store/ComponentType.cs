namespace Tharn.Common.Projectiles.Ecs;

/// <summary>Marks a value record of which a projectile has at most one; it lives in a <see cref="Table{T}"/>.</summary>
public interface IComponentData;

/// <summary>Marks a value record of which a projectile has a list; the lists live in a <see cref="ListTable{T}"/>.</summary>
public interface IComponentListData;

/// <summary>Which table of a world holds a component type; fixed for the life of that world, and different in the next one.</summary>
public readonly record struct ComponentType(ushort TableIndex)
{
    public bool IsValid => TableIndex != 0;
}
