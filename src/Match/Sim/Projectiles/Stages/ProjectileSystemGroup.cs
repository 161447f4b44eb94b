using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles;

/// <summary>
/// All projectile systems of a match, as one system of its tick. On the server the middle stage runs once for each past moment that some
/// shooter saw, with the physics scene brought back to that moment; projectiles fired at the same lag share one trip.
/// </summary>
public sealed class ProjectileSystemGroup : ExecutableSystem, IInitExecutableSystem
{
    private readonly ITimeMachine? _timeMachine;
    private readonly ProjectileSystemBase[] _preCompensationSystems;
    private readonly ProjectileCompensationSystemBase[] _compensationSystems;
    private readonly ProjectileSystemBase[] _postCompensationSystems;

    /// <summary>The distinct offsets of the tick, in the order in which projectiles first show them.</summary>
    private readonly List<int> _travelBuffer = [];
    private IEntityQuery _travelQuery = null!;

    /// <param name="timeMachine">Null on clients, which simulate projectiles in the present.</param>
    /// <param name="world">The match's physics.</param>
    /// <param name="effects">Starts the status effects of hits.</param>
    public ProjectileSystemGroup(ITimeMachine? timeMachine, ITharnWorld world, IEffectFactory effects)
        : this(timeMachine, ProjectileStages.Create(world, effects))
    {
    }

    internal ProjectileSystemGroup(ITimeMachine? timeMachine, ProjectileStages stages)
    {
        _timeMachine = timeMachine;
        _preCompensationSystems = stages.BeforeCompensation;
        _compensationSystems = stages.Compensation;
        _postCompensationSystems = stages.AfterCompensation;
    }

    public void Init(GameState gs, bool isServer)
    {
        foreach (var system in _preCompensationSystems) system.Init(gs, isServer);
        foreach (var system in _compensationSystems) system.Init(gs, isServer);
        foreach (var system in _postCompensationSystems) system.Init(gs, isServer);
        if (!isServer) return;

        _travelQuery = gs.Projectiles!.CreateQuery(ProjectileSystemBase.QueryCapacity);
        _travelQuery.Include<ProjectileTimeTravel>();
    }

    public override void Execute(GameState gs)
    {
        var projectiles = gs.Projectiles!;
        foreach (var system in _preCompensationSystems)
        {
            system.Execute(gs);
            projectiles.CollectGarbage();
        }

        try
        {
            CompensateLag(gs, projectiles);
        }
        finally
        {
            // Everybody after this stage relies on the present, also when a system failed in the past.
            _timeMachine!.TravelToTime(gs.Time);
        }

        foreach (var system in _postCompensationSystems)
        {
            system.Execute(gs);
            projectiles.CollectGarbage();
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        var projectiles = gs.Projectiles!;
        foreach (var system in _preCompensationSystems)
        {
            system.Execute(gs, clientId, isRollback);
            projectiles.CollectGarbage();
        }

        // Projectiles are not rolled back: they already flew in the ticks that are simulated again.
        if (!isRollback)
        {
            foreach (var system in _compensationSystems) system.Execute(gs);
        }

        foreach (var system in _postCompensationSystems)
        {
            system.Execute(gs, clientId, isRollback);
            projectiles.CollectGarbage();
        }
    }

    private void CompensateLag(GameState gs, World projectiles)
    {
        _travelQuery.Update();
        _travelBuffer.Clear();
        var travels = _travelQuery.GetComponents<ProjectileTimeTravel>();
        for (var i = 0; i < travels.Count; i++)
        {
            if (!_travelBuffer.Contains(travels[i].TickDelta)) _travelBuffer.Add(travels[i].TickDelta);
        }

        var tags = projectiles.GetTable<ProjectileCompensationTag>();
        var entities = _travelQuery.GetEntities();
        foreach (var tickDelta in _travelBuffer)
        {
            tags.Clear();
            for (var i = 0; i < travels.Count; i++)
            {
                if (travels[i].TickDelta == tickDelta) tags.AddDefaultComponent(entities[i]);
            }

            var past = _timeMachine!.TravelToTime(gs.Time - tickDelta);
            foreach (var system in _compensationSystems) system.Execute(past, gs);
        }
    }
}
