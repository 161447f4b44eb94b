using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Takes broken things out of the way and puts them back after a while.</summary>
public sealed class DestructibleObjectsSystem(ITharnWorld world) : ExecutableSystem
{
    private const int LastTick = 65534;

    public override void Execute(GameState gs)
    {
        foreach (var (id, destructible) in gs.WorldState.Destructible)
        {
            var rules = gs.RuleBook.Destructible[destructible.RulebookId]!;
            var health = gs.WorldState.Health[id];
            if (health is null)
            {
                if (destructible.NextRestoredTick == gs.Time) gs.WorldState[id]!.AddHealth(rules.MaxHealth, rules.MaxHealth);
                if (destructible.NextRestoredTick == -1) destructible.NextRestoredTick = gs.Time + rules.RestoreTime;
            }
            else if (MathF.Abs(health.CurrentHealth) < 0.1f)
            {
                gs.WorldState.Health.Delete(id);
                destructible.NextRestoredTick = Math.Clamp(gs.Time + rules.RestoreTime, 0, LastTick);
            }

            world.Map!.DestructibleObjects[rules.Index].GeometrySetActive(health is not null);
        }
    }

    /// <summary>What the player's own creature walks through is out of its way before the server says so.</summary>
    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        foreach (var (id, destructible) in gs.WorldState.Destructible)
        {
            var rules = gs.RuleBook.Destructible[destructible.RulebookId]!;
            var thing = world.Map!.DestructibleObjects[rules.Index];
            if (BigTharnDestroyObjectsSystem.IsLargeEnough(gs, clientId, rules) && IsTouchedBy(clientId, thing))
                thing.GeometrySetActive(false);
            // Ticks that are played again know less of what is broken than the newest one did.
            else if (!isRollback)
                thing.GeometrySetActive(gs.WorldState.Health[id] is not null);
        }
    }

    private bool IsTouchedBy(uint avatarId, IDestructibleObject thing)
    {
        if (thing.Trigger is not { } trigger) return false;
        foreach (var visitor in world.OverlapShape(trigger, LayerIds.TharnMask))
        {
            if (visitor.EntityId == avatarId) return true;
        }

        return false;
    }
}

/// <summary>Large creatures walk through what is smaller.</summary>
public sealed class BigTharnDestroyObjectsSystem(ITharnWorld world) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, destructible) in gs.WorldState.Destructible)
        {
            var rules = gs.RuleBook.Destructible[destructible.RulebookId]!;
            // What is broken already would count as damage in every tick.
            if (gs.WorldState.Health[id] is not { CurrentHealth: > 0 }) continue;
            if (world.Map!.DestructibleObjects[rules.Index].Trigger is not { } trigger) continue;
            foreach (var visitor in world.OverlapShape(trigger, LayerIds.TharnMask))
            {
                if (IsLargeEnough(gs, visitor.EntityId, rules))
                    DamageUtils.CreateDamage(gs, visitor.EntityId, id, rules.MaxHealth, 0, 0, 0);
            }
        }
    }

    internal static bool IsLargeEnough(GameState gs, uint avatarId, Common.RuleBook.Destructible rules) =>
        gs.WorldState.Avatar[avatarId] is { } avatar
        && gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } member && member.Size >= rules.Size;
}
