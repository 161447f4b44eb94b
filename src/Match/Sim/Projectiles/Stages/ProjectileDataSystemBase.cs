using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Tharn.Common.Projectiles;

/// <summary>A system over the projectiles of one query.</summary>
public abstract class ProjectileDataSystemBase : ProjectileSystemBase
{
    protected IEntityQuery Query { get; private set; } = null!;

    protected override void OnCreate(GameState gs)
    {
        Query = CreateQuery(gs);
        InitQuery(Query);
    }

    /// <summary>Says which projectiles the system is for. Overrides call the base first, then include or exclude more.</summary>
    protected abstract void InitQuery(IEntityQuery query);
}

/// <summary>
/// A rule for each projectile that has certain components, applied once a tick before or after the lag-compensated stage. Derive from the
/// form with the components that the rule reads or writes, and add mere conditions in <see cref="ProjectileDataSystemBase.InitQuery"/>.
/// </summary>
public abstract class ProjectileDataSystemBase<T1> : ProjectileDataSystemBase, IRule<T1>
    where T1 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component);

    protected override void InitQuery(IEntityQuery query) => this.Include(query);

    protected override void OnExecute() => this.Apply(Query);
}

/// <inheritdoc cref="ProjectileDataSystemBase{T1}"/>
public abstract class ProjectileDataSystemBase<T1, T2> : ProjectileDataSystemBase, IRule<T1, T2>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2);

    protected override void InitQuery(IEntityQuery query) => this.Include(query);

    protected override void OnExecute() => this.Apply(Query);
}

/// <inheritdoc cref="ProjectileDataSystemBase{T1}"/>
public abstract class ProjectileDataSystemBase<T1, T2, T3> : ProjectileDataSystemBase, IRule<T1, T2, T3>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, ref T3 component3);

    protected override void InitQuery(IEntityQuery query) => this.Include(query);

    protected override void OnExecute() => this.Apply(Query);
}

/// <inheritdoc cref="ProjectileDataSystemBase{T1}"/>
public abstract class ProjectileDataSystemBase<T1, T2, T3, T4> : ProjectileDataSystemBase, IRule<T1, T2, T3, T4>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentData
    where T4 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, ref T3 component3, ref T4 component4);

    protected override void InitQuery(IEntityQuery query) => this.Include(query);

    protected override void OnExecute() => this.Apply(Query);
}

/// <summary>As <see cref="ProjectileDataSystemBase{T1}"/>, for a rule that reads a list component, the last type, too.</summary>
public abstract class ProjectileListDataSystemBase<T1, T2> : ProjectileDataSystemBase, IListRule<T1, T2>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentListData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, List<T2> list2);

    protected override void InitQuery(IEntityQuery query) => this.Include(query);

    protected override void OnExecute() => this.Apply(Query);
}

/// <inheritdoc cref="ProjectileListDataSystemBase{T1, T2}"/>
public abstract class ProjectileListDataSystemBase<T1, T2, T3> : ProjectileDataSystemBase, IListRule<T1, T2, T3>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentListData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, List<T3> list3);

    protected override void InitQuery(IEntityQuery query) => this.Include(query);

    protected override void OnExecute() => this.Apply(Query);
}
