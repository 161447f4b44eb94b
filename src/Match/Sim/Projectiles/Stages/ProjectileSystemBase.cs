using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles;

/// <summary>
/// Base of the systems before and after the lag-compensated stage. Derive from a <see cref="ProjectileDataSystemBase{T1}"/> instead when
/// the system is a rule for each projectile.
/// </summary>
public abstract class ProjectileSystemBase : ExecutableSystem
{
    internal const int QueryCapacity = 100;

    private readonly List<IEntityQuery> _queries = [];

    /// <summary>Clients run the system too.</summary>
    public bool IsPredicted { get; protected init; } = true;

    /// <summary>A client runs the system again for ticks that it simulates anew after a correction.</summary>
    public bool CanRollback { get; protected init; } = true;

    protected GameState State { get; private set; } = null!;

    protected World World => State.Projectiles!;

    protected bool IsServer { get; private set; }

    /// <summary>On a client: the local player's avatar.</summary>
    protected uint ClientId { get; private set; }

    public void Init(GameState state, bool isServer)
    {
        State = state;
        IsServer = isServer;
        OnCreate(state);
    }

    public sealed override void Execute(GameState gs)
    {
        State = gs;
        foreach (var query in _queries) query.Update();
        OnExecute();
    }

    public sealed override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (!IsPredicted || (isRollback && !CanRollback)) return;

        ClientId = clientId;
        Execute(gs);
    }

    /// <summary>Called once before the first tick, when the state's projectile world is known.</summary>
    protected virtual void OnCreate(GameState gs)
    {
    }

    protected virtual void OnExecute()
    {
    }

    /// <summary>A query that is up to date whenever <see cref="OnExecute"/> runs.</summary>
    protected IEntityQuery CreateQuery(GameState gs)
    {
        var query = gs.Projectiles!.CreateQuery(QueryCapacity);
        _queries.Add(query);
        return query;
    }
}
