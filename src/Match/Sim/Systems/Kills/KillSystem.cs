namespace Tharn.Sim.Systems;

/// <summary>Finds who has no health left. The kill belongs to the last hit that found the victim alive.</summary>
public sealed class KillSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var avatarId in gs.WorldState.Avatar.Ids)
        {
            if (gs.WorldState.Health[avatarId] is not { CurrentHealth: <= 0 }) continue;
            AddKill(gs, avatarId, gs.WorldState.Combat[avatarId]!.LastDamageSourceId);
        }
    }

    private static void AddKill(GameState gs, uint victimId, uint killerId)
    {
        gs.WorldState.Kill.Insert(victimId).KillerId = killerId;

        // The infection spreads from where its victim fell.
        if (gs.WorldState.NeedleGunHits[victimId] is { } hits && hits.SourceAvatarId == killerId
            && gs.WorldState.CTransform[victimId] is { } transform)
        {
            gs.WorldState.DeathByInfection.Insert(victimId).HitPoint = transform.Position;
        }
    }
}

/// <summary>Takes the creature off a killed player's avatar until the next spawn.</summary>
public sealed class AvatarDeathSystem : ExecutableSystem
{
    private readonly TharnBuilder _builder = new();

    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (victimId, kill) in gs.WorldState.Kill)
        {
            if (gs.WorldState.Avatar[victimId] is not { } avatar) continue;
            var dead = gs.WorldState.Dead.Insert(victimId);
            dead.RespawnTick = gs.Time + SingletonUtils.GetGamePlaySettings(gs).TicksOfDeath;
            dead.KillerId = kill.KillerId;
            if (gs.WorldState.CTransform[victimId] is { } transform) dead.Position = transform.Position;
            avatar.TharnInited = false;
            avatar.BodyIndex = -1;
            _builder.Strip(gs, gs.WorldState[victimId]!);
        }
    }
}

/// <summary>Removes summons that are worn out or whose time is over.</summary>
public sealed class SummonDeathSystem(ISummonBuilder summons) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        for (var i = gs.WorldState.Summon.Count - 1; i >= 0; i--)
        {
            var (id, summon) = gs.WorldState.Summon.At(i);
            if (summon.UnsummonTick <= gs.Time || gs.WorldState.Health[id] is { CurrentHealth: < float.Epsilon }) summons.Destroy(gs, id);
        }
    }
}
