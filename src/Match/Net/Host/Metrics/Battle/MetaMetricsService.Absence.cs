using Tharn.Sim;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Net.Metrics;

// What players did themselves, and what bots did in their names.

public sealed partial class MetaMetricsService
{
    private void CountDeeds(GameState gs)
    {
        foreach (var (id, player) in _players)
        {
            // Whoever has no life left misses nothing, unless it was a bot that lost the last one.
            var isAway = gs.WorldState.Client[id] is { IsBotOwner: false, IsBotControl: true }
                && (player.Absence.IsOn || gs.WorldState.Eliminated[id] is null);
            var own = player.Absence.IsOn ? null : FindOwnLife(id, player, gs);
            var killStreak = (int)(gs.WorldState.AvatarStatistic[id]?.CurrentKillStreak ?? 0);
            var deeds = player.Absence.Tick(ReadDeeds(id, player, gs), killStreak, isAway);
            if (own is not null)
            {
                own.captures += deeds.Captures;
                own.damage += deeds.DamageToTharn;
                own.damage_beacon += deeds.DamageToTowers;
            }

            CountKills(player, own, gs.AnalyticsMetrics.GetPlayerMetrics(id)!.KilledTharnCountById);
        }
    }

    private static Deeds ReadDeeds(uint id, PlayerCache player, GameState gs)
    {
        if (gs.WorldState.AvatarStatistic[id] is not { } statistic || gs.WorldState.AvatarStatisticVolatile[id] is not { } current)
            return default;

        // The price of a creature that is in play is counted only when its life ends.
        var price = gs.AnalyticsMetrics.GetPlayerMetrics(id) is { TharnType: >= 0 } life ? (int)life.TharnTokenPriceOnSpawn : 0;
        return new Deeds(
            (int)statistic.Kills, (int)statistic.Assist, (int)statistic.CapturedTowers, current.TowersDestroyed,
            (int)current.DamageToPlayersExact, (int)current.DamageToTowersExact,
            (int)(gs.WorldState.AvatarTokens[id]?.TokenCount ?? 0) + player.token_spent + price);
    }

    /// <summary>What a creature's shots do after it fell is still its own, until the next one comes. Null before the first.</summary>
    private static BattlePvpCustom? FindOwnLife(uint id, PlayerCache player, GameState gs)
    {
        var (last, current) = (player.OwnLives.Count > 0 ? player.OwnLives[^1] : null, player.tharn_spawns + 1);
        if (gs.AnalyticsMetrics.GetPlayerMetrics(id) is not { TharnType: >= 0 } || last?.spawn_count == current) return last;
        var member = gs.RuleBook.DropTeamMember[gs.WorldState.Avatar[id]!.SelectedDropTeamMemberId];
        var life = new BattlePvpCustom
        {
            spawn_count = current, tharn_db_id = member?.TharnDbId ?? 0, tharn_slot = (member?.DropTeamSlotIndex ?? -1) + 1,
        };
        player.OwnLives.Add(life);
        return life;
    }

    private static void CountKills(PlayerCache player, BattlePvpCustom? own, Dictionary<uint, uint> kills)
    {
        foreach (var (victim, count) in kills)
        {
            var news = count - player.CountedKills.GetValueOrDefault(victim);
            if (news == 0) continue;
            player.CountedKills[victim] = count;
            if (own is not null)
                own.killed_tharn_count_by_id[victim] = own.killed_tharn_count_by_id.GetValueOrDefault(victim) + news;
        }
    }

    /// <summary>Deaths stay: whoever is away can't die, and would be praised for it.</summary>
    private void TakeAwayWhatBotDid(Absence absence, PlayerStatistics statistics)
    {
        if (absence.Ticks == 0) return;
        statistics.BotTime = absence.WasEverHere ? MatchAnalyticsHelper.ToSeconds(absence.Ticks) : _metrics.GameDurationInSeconds;
        statistics.LongestKillStreak = absence.OwnKillStreak;
        statistics.KillsCount -= absence.ByBot.Kills;
        statistics.AssistsCount -= absence.ByBot.Assists;
        statistics.CapturedTowersCount -= absence.ByBot.Captures;
        statistics.TowerDestroyedCount -= absence.ByBot.TowersDestroyed;
        statistics.DamageToTharn -= absence.ByBot.DamageToTharn;
        statistics.DamageToTowers -= absence.ByBot.DamageToTowers;
        statistics.EarnedTokensCount -= absence.ByBot.Tokens;
    }
}
