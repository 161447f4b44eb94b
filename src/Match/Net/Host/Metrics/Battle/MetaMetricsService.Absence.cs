using Tharn.Sim;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Net.Metrics;

// What players did themselves, and what bots did in their names.

public sealed partial class MetaMetricsService
{
    private void CountAbsence(GameState gs)
    {
        foreach (var (id, player) in _players)
        {
            // Whoever has no life left misses nothing.
            var isAway = gs.WorldState.Client[id] is { IsBotOwner: false, IsBotControl: true } && gs.WorldState.Eliminated[id] is null;
            if (isAway && !player.Absence.IsOn)
            {
                player.Absence.Begin(ReadDeeds(id, player, gs));
                if (player.Absence.WasEverHere) KeepOwnDeeds(id, player, gs);
            }
            else if (!isAway && player.Absence.IsOn)
            {
                EndAbsence(id, player, gs);
                player.Found = ReadLife(id, gs);
            }

            player.Absence.Tick(gs.WorldState.AvatarStatistic[id]?.CurrentKillStreak ?? 0);
        }
    }

    private static void EndAbsence(uint id, PlayerCache player, GameState gs) =>
        player.Absence.End(ReadDeeds(id, player, gs));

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

    /// <summary>What the player did in this life since it began, or since he came back to it.</summary>
    private static void KeepOwnDeeds(uint id, PlayerCache player, GameState gs)
    {
        if (ReadLife(id, gs) is not { } life) return;
        if (player.OwnLife is not { } own)
        {
            own = player.OwnLife = new BattlePvpCustom { tharn_db_id = life.tharn_db_id, tharn_slot = life.tharn_slot };
            player.OwnLives.Add(own);
        }

        var found = player.Found ?? new BattlePvpCustom();
        own.captures += life.captures - found.captures;
        own.damage += life.damage - found.damage;
        own.damage_beacon += life.damage_beacon - found.damage_beacon;
        foreach (var (victim, kills) in life.killed_tharn_count_by_id)
        {
            var ownKills = kills - found.killed_tharn_count_by_id.GetValueOrDefault(victim);
            if (ownKills > 0)
                own.killed_tharn_count_by_id[victim] = own.killed_tharn_count_by_id.GetValueOrDefault(victim) + ownKills;
        }
    }

    /// <summary>Null while no creature is in play.</summary>
    private static BattlePvpCustom? ReadLife(uint id, GameState gs)
    {
        if (gs.AnalyticsMetrics.GetPlayerMetrics(id) is not { TharnType: >= 0 } metrics) return null;
        var member = gs.RuleBook.DropTeamMember[gs.WorldState.Avatar[id]!.SelectedDropTeamMemberId];
        return new BattlePvpCustom
        {
            tharn_db_id = member?.TharnDbId ?? 0,
            tharn_slot = (member?.DropTeamSlotIndex ?? -1) + 1,
            captures = metrics.CapturedTowers,
            damage = (int)metrics.DamageToPlayers,
            damage_beacon = (int)metrics.DamageToTowers,
            killed_tharn_count_by_id = new Dictionary<uint, uint>(metrics.KilledTharnCountById),
        };
    }

    /// <summary>Deaths stay: whoever is away can't die, and would be praised for it.</summary>
    private void TakeAwayWhatBotDid(uint id, PlayerCache player, PlayerStatistics statistics, GameState gs)
    {
        var absence = player.Absence;
        if (absence.IsOn) EndAbsence(id, player, gs);
        if (absence.Ticks == 0) return;
        statistics.BotTime = absence.WasEverHere ? MatchAnalyticsHelper.ToSeconds(absence.Ticks) : _metrics.GameDurationInSeconds;
        statistics.LongestKillStreak = (int)absence.OwnKillStreak;
        statistics.KillsCount -= absence.ByBot.Kills;
        statistics.AssistsCount -= absence.ByBot.Assists;
        statistics.CapturedTowersCount -= absence.ByBot.Captures;
        statistics.TowerDestroyedCount -= absence.ByBot.TowersDestroyed;
        statistics.DamageToTharn -= absence.ByBot.DamageToTharn;
        statistics.DamageToTowers -= absence.ByBot.DamageToTowers;
        statistics.EarnedTokensCount -= absence.ByBot.Tokens;
    }
}
