using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>The row that names a trait for a weapon, or null when the weapon lacks the trait.</summary>
internal delegate TRow? RowOf<out TRow>(GameState gs, WeaponData weapon)
    where TRow : class;

/// <summary>The component of one new projectile, or null when this shot goes without.</summary>
internal delegate TComponent? ComponentOf<in TRow, TComponent>(GameState gs, WeaponData weapon, TRow row, Projectile projectile)
    where TComponent : struct, IComponentData;

/// <summary>A change to the base values of one new projectile.</summary>
internal delegate void ChangeOf<in TRow>(GameState gs, TRow row, ref Projectile projectile);

/// <summary>The common trait: whoever has a certain row in the rules gets a component that is made from it.</summary>
internal sealed class ComponentBuilder<TRow, TComponent>(RowOf<TRow> rowOf, ComponentOf<TRow, TComponent> componentOf) : IProjectileBuilder
    where TRow : class
    where TComponent : struct, IComponentData
{
    public bool IsApplicable(GameState gs, in WeaponData data) => rowOf(gs, data) is not null;

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        var row = rowOf(gs, data)!;
        var table = gs.Projectiles!.GetTable<TComponent>();
        for (var i = 0; i < count; i++)
        {
            if (componentOf(gs, data, row, projectiles[i]) is { } component) table.AddComponent(entities[i], component);
        }
    }
}

/// <summary>A trait that shows in the base values alone.</summary>
internal sealed class ChangeBuilder<TRow>(RowOf<TRow> rowOf, ChangeOf<TRow> change) : IProjectileBuilder
    where TRow : class
{
    public bool IsApplicable(GameState gs, in WeaponData data) => rowOf(gs, data) is not null;

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        var row = rowOf(gs, data)!;
        for (var i = 0; i < count; i++) change(gs, row, ref projectiles[i]);
    }
}

/// <summary>A trait that takes several components.</summary>
internal sealed class CombinedBuilder(params IProjectileBuilder[] parts) : IProjectileBuilder
{
    public bool IsApplicable(GameState gs, in WeaponData data)
    {
        foreach (var part in parts)
        {
            if (part.IsApplicable(gs, data)) return true;
        }

        return false;
    }

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        foreach (var part in parts)
        {
            if (part.IsApplicable(gs, data)) part.BuildProjectiles(gs, data, count, entities, projectiles);
        }
    }
}
