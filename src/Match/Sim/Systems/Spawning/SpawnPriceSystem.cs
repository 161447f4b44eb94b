using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Makes the next spawn of a killed creature dearer, and helps out whoever can afford none.</summary>
public sealed class SpawnPriceSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var victimId in gs.WorldState.Kill.Ids)
        {
            if (gs.WorldState.Avatar[victimId] is { } avatar) UpdatePrices(gs, victimId, avatar);
        }
    }

    private static void UpdatePrices(GameState gs, uint avatarId, Avatar avatar)
    {
        var memberId = avatar.SelectedDropTeamMemberId;
        var price = gs.WorldState.TokenSpawnDataList[avatarId]!.CmpAt(gs.RuleBook.DropTeamMember[memberId]!.DropTeamSlotIndex);
        price.SpawnCount++;
        price.LastCombatLifeTimeTicks = gs.Time - avatar.LastSpawnTick;
        var timers = gs.RuleBook.DropTeamSpawnPriceTimers[memberId]!;
        price.MinPriceTick = gs.Time + timers.CmpAt(Math.Min(price.SpawnCount, timers.Count - 1)).TimerDurationTicks;
        if (gs.RuleBook.Tokens[SingletonUtils.EntityId]!.EnableCharity) GiveCharity(gs, avatarId);
    }

    private static void GiveCharity(GameState gs, uint avatarId)
    {
        var tokens = gs.WorldState.AvatarTokens[avatarId]!;
        var lowest = float.MaxValue;
        foreach (var (memberId, member) in gs.RuleBook.DropTeamMember)
        {
            if (member.AvatarId != avatarId) continue;
            float price = SpawnPriceHelper.ResolveSpawnPrice(member, gs, memberId);
            if (tokens.TokenCount > price) return;
            lowest = MathF.Min(lowest, price);
        }

        if (lowest == float.MaxValue) return;
        var gift = lowest - tokens.TokenCount;
        tokens.TokenCount = lowest;
        if (gift > 0 && gs.AnalyticsMetrics.GetPlayerMetrics(avatarId) is { } metrics) metrics.CharityTokensOnDeath = gift;
    }
}
