namespace Tharn.Sim.Systems;

/// <summary>Brings heals whose tick has come into the current tick.</summary>
public sealed class DelayedHealTransferSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var delayed = gs.WorldState.IncomingHealingDelayed;
        for (var i = 0; i < delayed.Count; i++)
        {
            var (targetId, heals) = delayed.At(i);
            for (var j = heals.Count - 1; j >= 0; j--)
            {
                if (heals.CmpAt(j).Tick <= gs.Time) heals.MoveItemTo(gs.WorldState.IncomingHealing.Insert(targetId), j);
            }
        }
    }
}

/// <summary>Brings hits whose tick has come into the current tick.</summary>
public sealed class DelayedDamageTransferSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var delayed = gs.WorldState.OutgoingDamageDelayed;
        for (var i = 0; i < delayed.Count; i++)
        {
            var (sourceId, hits) = delayed.At(i);
            for (var j = hits.Count - 1; j >= 0; j--)
            {
                if (hits.CmpAt(j).Tick <= gs.Time) hits.MoveItemTo(gs.WorldState.OutgoingDamage.Insert(sourceId), j);
            }
        }
    }
}

/// <summary>Keeps what a player dealt in the last half second, for its own display.</summary>
public sealed class DamageHistorySystem : ExecutableSystem
{
    internal const int HistoryTicks = 10;

    public override void Execute(GameState gs)
    {
        var histories = gs.WorldState.OutgoingDamageHistory;
        for (var i = 0; i < histories.Count; i++)
        {
            var (id, history) = histories.At(i);
            while (history.Count > 0 && history.CmpAt(0).Tick <= gs.Time - HistoryTicks) history.DeleteAt(0);
            if (gs.WorldState.OutgoingDamage[id] is not { } hits) continue;
            for (var j = hits.Count - 1; j >= 0; j--) hits.MoveItemTo(history, j);
        }
    }
}

/// <summary>Keeps the heals that a player received in the last half second, for its own display.</summary>
public sealed class HealingHistorySystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var histories = gs.WorldState.IncomingHealingHistory;
        for (var i = 0; i < histories.Count; i++)
        {
            var (id, history) = histories.At(i);
            while (history.Count > 0 && history.CmpAt(0).Tick <= gs.Time - DamageHistorySystem.HistoryTicks) history.DeleteAt(0);
            if (gs.WorldState.IncomingHealing[id] is not { } heals) continue;
            for (var j = heals.Count - 1; j >= 0; j--) heals.MoveItemTo(history, j);
        }
    }
}
