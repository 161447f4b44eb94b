/*
 * Works out a member's token price from its spawn count, its latest life in combat and the ticks
 * left until the price bottoms out, joining spawn data of the world state with timers and token
 * rules of the rule book.
 */
using Tharn.Common.RuleBook;

namespace Tharn.Sim;

/// <summary>What a creature costs in tokens right now, and how long until it costs the least.</summary>
public static class SpawnPriceHelper
{
    /// <summary>The price moves in steps of this many ticks.</summary>
    private const int StepTicks = 60;

    public static int ResolveSpawnPrice(DropTeamMember member, GameState gs, uint memberId) =>
        ResolveSpawnPriceAndTimer(member, gs, memberId).Price;

    public static (int Price, int TicksUntilMinimum) ResolveSpawnPriceAndTimer(DropTeamMember member, GameState gs, uint memberId)
    {
        var spawns = gs.WorldState.TokenSpawnDataList[member.AvatarId]!.CmpAt(member.DropTeamSlotIndex);
        var timers = gs.RuleBook.DropTeamSpawnPriceTimers[memberId]!;
        // Spawns beyond the last timer row keep using that row.
        var timer = timers.CmpAt(Math.Min(spawns.SpawnCount, timers.Count - 1));
        var rules = gs.RuleBook.DropTeamMemberTokens[memberId]!;

        // Time is rounded down to a step: tick 759 counts as 720, so with MinPriceTick 1020 and a
        // duration of 600 the share is 300 / 600 = 0.5.
        var remaining = spawns.MinPriceTick - gs.Time / StepTicks * StepTicks;
        var share = timer.TimerDurationTicks == 0
            ? 0
            : (float)Math.Clamp(remaining, 0, timer.TimerDurationTicks) / timer.TimerDurationTicks;
        var surcharge = rules.PriceIncreasePerTickInCombat * spawns.LastCombatLifeTimeTicks;
        var price = (surcharge + timer.MaxSpawnPrice - rules.MinSpawnPrice) * share + rules.MinSpawnPrice;
        return ((int)MathF.Floor(price), Math.Max(spawns.MinPriceTick - gs.Time, 0));
    }
}
