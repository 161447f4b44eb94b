using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Systems;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Net.Metrics;

// What a period or the whole match amounts to, for everybody in it.

public sealed partial class MetaMetricsService
{
    private void AddPeriod(int index, string name, GameState gs)
    {
        var (bots1, bots2) = CountBots(gs);
        var (start1, start2) = _botsOnMatchStart!.Value;
        _globalPeriods.TryAdd(index, new GlobalBattleFinish
        {
            map = _facts.MapId,
            period = name,
            bots_start = start1 + start2,
            team_1_bots_start = start1,
            team_2_bots_start = start2,
            bots_end = bots1 + bots2,
            team_1_bots_end = bots1,
            team_2_bots_end = bots2,
            team_1_tharns = MatchAnalyticsHelper.GetTeamTharnAlive(Team1, gs),
            team_2_tharns = MatchAnalyticsHelper.GetTeamTharnAlive(Team2, gs),
            team_1_beacons = MatchAnalyticsHelper.GetTeamBeacons(Team1, gs),
            team_2_beacons = MatchAnalyticsHelper.GetTeamBeacons(Team2, gs),
            team_1_score = MatchAnalyticsHelper.GetTeamScore(Team1, gs),
            team_2_score = MatchAnalyticsHelper.GetTeamScore(Team2, gs),
            reason = MatchAnalyticsHelper.GetGameFinishReason(gs),
            team_1_result = MatchAnalyticsHelper.GetMatchResultForTeam(Team1, gs),
        });
        var players = _playerPeriods[index] = [];
        foreach (var id in gs.AnalyticsMetrics.Players.Keys)
        {
            if (_players.TryGetValue(id, out var player) && gs.WorldState.AvatarStatistic[id] is { } statistic
                && gs.WorldState.AvatarStatisticVolatile[id] is { } current)
            {
                players.Add(id, CreatePlayerPeriod(id, player, name, statistic, current, gs));
            }
        }
    }

    private PlayerBattleFinish CreatePlayerPeriod(
        uint id, PlayerCache player, string period, Common.WorldState.AvatarStatistic statistic,
        Common.WorldState.AvatarStatisticVolatile current, GameState gs)
    {
        var (start1, start2) = _botsOnMatchStart!.Value;
        var (bots1, bots2) = CountBots(gs);
        return new PlayerBattleFinish
        {
            player_id = player.player_id,
            map = _facts.MapId,
            battle_time = MatchAnalyticsHelper.ToSeconds(gs.Time),
            end_type = PlayerAnalyticsHelper.GetGameLeaveReason(id, gs, out var timeInBattle),
            time_in_battle = timeInBattle,
            player_result = MatchAnalyticsHelper.GetMatchResultForTeam(player.team_id, gs),
            player_team = FindTeamId(player.team_id) ?? "unknown",
            kills = (int)statistic.Kills,
            kills_beacon = current.TowersDestroyed,
            deaths = (int)statistic.Deaths,
            assists = (int)statistic.Assist,
            bots_start = start1 + start2,
            bots_end = bots1 + bots2,
            damage = (int)current.DamageToPlayersExact,
            damage_beacon = (int)current.DamageToTowersExact,
            beacon_capture = (int)statistic.CapturedTowers,
            tharn_spawns = player.tharn_spawns,
            token_spent = player.token_spent,
            token_earned = gs.WorldState.AvatarTokens[id] is { } tokens
                ? (int)(tokens.TokenCount + player.token_spent - gs.AnalyticsMetrics.GetPlayerMetrics(id)!.TokensOnJoin)
                : 0,
            period = period,
            deaths_env = (int)statistic.KilledByEnvironment,
            start_ts = player.start_ts,
            create_ts = _matchStart,
            bot_time = MatchAnalyticsHelper.ToSeconds(current.BotTimeTicks),
        };
    }

    private void EnrichStatistics(GameState gs)
    {
        _metrics.ServerRegion = Region;
        foreach (var id in gs.AnalyticsMetrics.Players.Keys)
        {
            if (!_players.TryGetValue(id, out var player)) continue;
            if (_metrics.Players!.Find(known => known.PlayerId == player.player_id) is not { } statistics)
                _metrics.Players.Add(statistics = new PlayerStatistics { PlayerId = player.player_id });
            statistics.MatchMakingVector = player.mmVector;
            statistics.DropTeamGearScore = player.gearScore;
            statistics.LeagueRating = player.mmLeagueRating;
            statistics.IsBot = gs.WorldState.Client[id] is { IsBotOwner: true };
            statistics.StartGameNumber = player.startedGameNumber;
            statistics.BotsCountWhenGameFinished = BotsInLineUp;
            statistics.LongestKillStreak = (int)(gs.WorldState.AvatarStatistic[id]?.MaxKillStreak ?? 0);
            statistics.LeaveReason = MatchEx.ToGameLeaveReason(PlayerAnalyticsHelper.GetGameLeaveReason(id, gs, out var timeInGame));
            statistics.TimeInGameInSeconds = timeInGame;
            if (_playerPeriods.GetValueOrDefault(FinalPeriodIndex)?.GetValueOrDefault(id) is { } final) Enrich(statistics, final);
            TakeAwayWhatBotDid(player.Absence, statistics);
            Guard(() => EnrichTharns(statistics, player));
        }
    }

    private static void Enrich(PlayerStatistics statistics, PlayerBattleFinish final)
    {
        statistics.TimeSinceStartInSeconds = final.SinceStart;
        statistics.AssistsCount = final.assists;
        statistics.DeathsCount = final.deaths;
        statistics.DeathsFromEnvironmentCount = final.deaths_env;
        statistics.KillsCount = final.kills;
        statistics.DamageToTharn = final.damage;
        statistics.DamageToTowers = final.damage_beacon;
        statistics.CapturedTowersCount = final.beacon_capture;
        statistics.SpawnedTharnCount = final.tharn_spawns;
        statistics.SpentTokensCount = final.token_spent;
        statistics.EarnedTokensCount = final.token_earned;
        statistics.TowerDestroyedCount = final.kills_beacon;
    }

    /// <summary>What each creature of the player's team did in all its lives.</summary>
    private void EnrichTharns(PlayerStatistics statistics, PlayerCache player)
    {
        var dropTeam = GetPlayer(player.player_id).DropTeam;
        var tharns = dropTeam.FindAllInstalledTharn()
            .Select(tharn => new DirezIrorodedGameStatistics.DropTeamTharn { Id = tharn.Id.Value, TharnKills = [] })
            .ToArray();
        var spawned = 0;
        foreach (var life in player.OwnLives)
        {
            if (!dropTeam.FindOpenSlot(life.tharn_slot).TryGetValue(out var slot))
            {
                Log.Error($"Can't find open drop team slot (player_id={player.player_id},slot_number={life.tharn_slot})");
                continue;
            }

            if (!slot.InstalledTharnId.TryGetValue(out var tharnId)) continue;
            spawned++;
            if (Array.Find(tharns, tharn => tharn.Id == tharnId.Value) is not { } own) continue;
            own.Spawned = true;
            own.TharnDbId = life.tharn_db_id;
            own.CapturedTowerCount += life.captures;
            own.DamageCounter += life.damage;
            own.TowerDamageCounter += life.damage_beacon;
            own.TharnKills =
            [
                .. own.TharnKills!
                    .Concat(life.killed_tharn_count_by_id.Select(
                        kill => new DirezIrorodedGameStatistics.TharnKill { KilledTharnDbId = (int)kill.Key, Count = (int)kill.Value }))
                    .GroupBy(kill => kill.KilledTharnDbId, (id, kills) =>
                        new DirezIrorodedGameStatistics.TharnKill { KilledTharnDbId = id, Count = kills.Sum(kill => kill.Count) }),
            ];
        }

        statistics.DropTeam = tharns;
        statistics.SpawnedTharnCount = spawned;
    }
}
