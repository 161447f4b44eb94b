using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Tharn.Common.Projectiles;

/// <summary>
/// Base of the systems that move projectiles and find what they touch. On the server each projectile meets the world of the moment that its
/// owner saw when firing, so these systems run once for each such moment; on a client they run in the present.
/// </summary>
public abstract class ProjectileCompensationSystemBase
{
    private IEntityQuery _projectileQuery = null!;

    protected ProjectileCompensationSystemBase() => Name = GetType().Name;

    public string Name { get; }

    /// <summary>Clients run the system too.</summary>
    public bool IsPredicted { get; protected init; } = true;

    protected bool IsServer { get; private set; }

    /// <summary>The tick being simulated: read rules here and write damage here.</summary>
    protected GameState PresentState { get; private set; } = null!;

    /// <summary>The moment that the physics scene now shows: read here whose the thing was that a projectile hit.</summary>
    protected GameState PastState { get; private set; } = null!;

    public void Init(GameState gs, bool isServer)
    {
        PresentState = PastState = gs;
        IsServer = isServer;
        _projectileQuery = gs.Projectiles!.CreateQuery(ProjectileSystemBase.QueryCapacity);
        if (isServer) _projectileQuery.Include<ProjectileCompensationTag>();
        InitQuery(_projectileQuery, isServer);
        OnCreate(gs, isServer);
    }

    /// <summary>The server's pass over the projectiles of one past moment.</summary>
    public void Execute(GameState pastState, GameState presentState)
    {
        PresentState = presentState;
        PastState = pastState;
        _projectileQuery.Update();
        OnExecute(_projectileQuery);
    }

    /// <summary>A client's pass over all projectiles.</summary>
    public void Execute(GameState gs)
    {
        if (IsPredicted) Execute(gs, gs);
    }

    /// <inheritdoc cref="ProjectileDataSystemBase.InitQuery"/>
    protected abstract void InitQuery(IEntityQuery query, bool isServer);

    /// <inheritdoc cref="ProjectileSystemBase.OnCreate"/>
    protected virtual void OnCreate(GameState gs, bool isServer)
    {
    }

    protected abstract void OnExecute(IEntityQuery query);
}

/// <summary>A rule for each projectile that has certain components, applied in the lag-compensated stage.</summary>
public abstract class ProjectileCompensationSystemBase<T1> : ProjectileCompensationSystemBase, IRule<T1>
    where T1 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component);

    protected override void InitQuery(IEntityQuery query, bool isServer) => this.Include(query);

    protected override void OnExecute(IEntityQuery query) => this.Apply(query);
}

/// <inheritdoc cref="ProjectileCompensationSystemBase{T1}"/>
public abstract class ProjectileCompensationSystemBase<T1, T2> : ProjectileCompensationSystemBase, IRule<T1, T2>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2);

    protected override void InitQuery(IEntityQuery query, bool isServer) => this.Include(query);

    protected override void OnExecute(IEntityQuery query) => this.Apply(query);
}

/// <inheritdoc cref="ProjectileCompensationSystemBase{T1}"/>
public abstract class ProjectileCompensationSystemBase<T1, T2, T3> : ProjectileCompensationSystemBase, IRule<T1, T2, T3>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentData
{
    public abstract void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, ref T3 component3);

    protected override void InitQuery(IEntityQuery query, bool isServer) => this.Include(query);

    protected override void OnExecute(IEntityQuery query) => this.Apply(query);
}
