using System.Globalization;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Metrics;

// What analytics are told, in the order in which they list it.

public sealed partial class MetaMetricsService
{
    private static string ToText(TeamMatchResult result) =>
        result == TeamMatchResult.Error ? "error" : result.ToString().ToLowerInvariant();

    private void ReportBattleFinish(GameState gs)
    {
        Guard(() => ReportGlobalBattleEvent(FinalPeriodIndex, null, "server/global_battle_finish", gs));
        Guard(SendGlobalTowersStatistics);
        ReportPlayerBattleEvent(FinalPeriodIndex, null, gs);
    }

    private void ReportGlobalBattleEvent(int index, string? period, string name, GameState gs)
    {
        var record = _globalPeriods[index];
        var parameters = new Dictionary<string, object?>
        {
            ["battle_id"] = _facts.GameId,
            ["map"] = _facts.MapId,
            ["battle_type"] = MatchEx.ToBattleType(_facts.Mode),
            ["server_region"] = Region,
        };
        if (index == FinalPeriodIndex)
        {
            var winner = _metrics.WinnerTeam;
            parameters["team_1_result"] = string.IsNullOrEmpty(winner) ? "drawn"
                : winner.Equals(TwoTeamsGame.TeamA.Value, StringComparison.OrdinalIgnoreCase) ? "win"
                : "loss";
            parameters["reason"] = _metrics.GameFinishReason.ToString().ToLowerInvariant();
        }

        var team1 = _players.Values.Where(player => player.team_id == Team1).ToList();
        var team2 = _players.Values.Where(player => player.team_id == Team2).ToList();
        var (center1, center2) = (
            DirezIrorodedGameAnalytics.CalculateMatchMakingCenter(team1), DirezIrorodedGameAnalytics.CalculateMatchMakingCenter(team2));
        Add(
            parameters,
            ("bots_start", record.bots_start), ("bots_end", record.bots_end), ("team_1_bots_start", record.team_1_bots_start),
            ("team_1_bots_end", record.team_1_bots_end), ("team_2_bots_start", record.team_2_bots_start),
            ("team_2_bots_end", record.team_2_bots_end), ("team_1_tharns", record.team_1_tharns), ("team_2_tharns", record.team_2_tharns),
            ("team_1_beacons", record.team_1_beacons), ("team_2_beacons", record.team_2_beacons), ("team_1_score", record.team_1_score),
            ("team_2_score", record.team_2_score), ("team_1_mm_center", DirezIrorodedGameAnalytics.CreateMatchMakingVector(center1)),
            ("team_2_mm_center", DirezIrorodedGameAnalytics.CreateMatchMakingVector(center2)),
            ("team_1_mm_var", DirezIrorodedGameAnalytics.CalculateMatchMakingDeviation(center1, team1)),
            ("team_2_mm_var", DirezIrorodedGameAnalytics.CalculateMatchMakingDeviation(center2, team2)), ("local_battle", _facts.IsLocal),
            ("team_1_lives_remaining", MatchAnalyticsHelper.GetTeamLivesRemaining(Team1, gs)),
            ("team_2_lives_remaining", MatchAnalyticsHelper.GetTeamLivesRemaining(Team2, gs)),
            ("elo_group", gs.WorldState.Client.Count == 0 ? "empty" : GetPlayerLeague(gs.WorldState.Client.At(0).Id)));
        if (!string.IsNullOrWhiteSpace(period)) parameters["period"] = period;
        _facts.Analytics.SendEvent(name, parameters);
    }

    private void SendGlobalTowersStatistics()
    {
        foreach (var tower in _towers.Values)
        {
            _facts.Analytics.SendEvent("server/battle_pvp_unit", new Dictionary<string, object?>
            {
                ["battle_id"] = _facts.GameId,
                ["map"] = _facts.MapId,
                ["server_region"] = Region,
                ["battle_type"] = MatchEx.ToBattleType(_facts.Mode),
                ["battle_time"] = _metrics.GameDurationInSeconds,
                ["beacon_id"] = tower.Id,
                ["team_1_control"] = tower.TimeUnderTeam1ControlInSeconds,
                ["team_2_control"] = tower.TimeUnderTeam2ControlInSeconds,
                ["without_control"] =
                    _metrics.GameDurationInSeconds - tower.TimeUnderTeam1ControlInSeconds - tower.TimeUnderTeam2ControlInSeconds,
                ["change_control"] = tower.Team1CapturesCount + tower.Team2CapturesCount,
            });
        }
    }

    private void ReportPlayerBattleEvent(int index, string? period, GameState gs)
    {
        var records = _playerPeriods[index];
        foreach (var (id, record) in records)
        {
            if (gs.WorldState.Client[id] is not { } client || (client.IsBotOwner && (period is not null || _facts.IsLocal))) continue;
            Guard(() => ReportPlayer(id, client, record, records.Values, period, gs));
        }
    }

    private void ReportPlayer(
        uint id, Common.WorldState.Client client, PlayerBattleFinish record, IEnumerable<PlayerBattleFinish> all, string? period,
        GameState gs)
    {
        var player = _players[id];
        var parameters = new Dictionary<string, object?>();
        Add(
            parameters,
            ("battle_id", _facts.GameId), ("damage", record.damage), ("damage_beacon", record.damage_beacon), ("kills", record.kills),
            ("kills_beacon", record.kills_beacon), ("deaths", record.deaths), ("assists", record.assists),
            ("beacon_capture", record.beacon_capture), ("elo_group", GetPlayerLeague(id)),
            ("dropteam", PlayerAnalyticsHelper.GetDropTeam(id, gs)));
        if (player.mmLeagueRating >= 0) parameters["elo_score"] = player.mmLeagueRating;
        if (client.IsBotOwner)
        {
            Add(parameters, ("bot_id", client.AccountId), ("bot_team", record.player_team), ("bot_result", ToText(record.player_result)));
            _facts.Analytics.SendEvent("server/bot_battle_finish", parameters, record.player_id);
            return;
        }

        var volatileAvatar = gs.WorldState.AvatarVolatile[id];
        Add(
            parameters,
            ("map", _facts.MapId), ("battle_type", MatchEx.ToBattleType(_facts.Mode)),
            ("mm_rating", DirezIrorodedGameAnalytics.CreateMatchMakingVector(player.mmVector)), ("player_team", record.player_team),
            ("player_place", DirezIrorodedGameAnalytics.GetPlaceInTeamIndex(record.player_id, all, record)),
            ("bots_start", record.bots_start),
            ("bots_end", record.bots_end), ("deaths_env", record.deaths_env), ("is_bot", client.IsBotControl),
            ("tharn_spawns", record.tharn_spawns), ("token_spent", record.token_spent),
            ("slots", GetPlayer(record.player_id).DropTeam.FindAllOpenSlots().Count()), ("bot_time", record.bot_time), ("region", Region),
            ("end_type", record.end_type.ToString()), ("time_in_battle", record.time_in_battle),
            ("player_result", ToText(record.player_result)), ("battle_time", record.battle_time),
            ("battle_count_start_event", player.startedGameNumber), ("battle_count_finish_event", player.finishedGamesCount),
            ("start_game_number", player.startedGameNumber), ("extrapolated_input_count", volatileAvatar?.ExtrapolatedInputCount ?? 0),
            ("received_input_count", volatileAvatar?.ReceivedInputCount ?? 0),
            ("dropteam_size", PlayerAnalyticsHelper.GetDropTeamSize(id, gs)),
            ("squad_id", _teams.FindProfile(record.player_id)?.Member.TicketId.ToString() ?? ""), ("since_start", record.SinceStart),
            ("local_battle", _facts.IsLocal));
        if (!string.IsNullOrWhiteSpace(period)) parameters["period"] = period;
        _facts.Analytics.SendEvent(
            period is null ? "server/player_battle_finish" : "server/player_battle_slice", parameters, record.player_id);
    }

    private void SendBattlePvpCustom(uint id, BattlePvpCustom life, GameState gs)
    {
        var player = _players[id];
        if (!GetPlayer(player.player_id).DropTeam.FindOpenSlot(life.tharn_slot).TryGetValue(out var slot))
        {
            Log.Error($"Can't find open drop team slot (player_id={player.player_id},slot_number={life.tharn_slot})");
            return;
        }

        if (!slot.InstalledTharn.TryGetValue(out var tharn))
        {
            Log.Error($"Can't find tharn in drop team slot (player_id={player.player_id},slot_number={life.tharn_slot})");
            return;
        }

        var used = tharn.Abilities.Where(ability => life.Abilities.ContainsKey(ability.Description.AbilityDbId)).ToList();
        var common = new Dictionary<string, object?>();
        Add(
            common,
            ("timestamp", life.timestamp.ToString("G", CultureInfo.InvariantCulture)), ("battle_id", _facts.GameId),
            ("tharn_name", tharn.Name),
            ("tharn_level", tharn.Level), ("tharn_rank", tharn.Grade), ("tharn_slot", slot.Number), ("spawn_count", life.spawn_count),
            ("reason", life.reason.ToString()), ("dropteam_score", player.gearScore), ("local_battle", _facts.IsLocal),
            ("spawn_point", life.spawn_point), ("damage_env", life.damage_env), ("battle_count_start_event", player.startedGameNumber),
            ("battle_count_finish_event", player.finishedGamesCount), ("elo_group", GetPlayerLeague(id)));
        if (player.mmLeagueRating >= 0) common["elo_score"] = player.mmLeagueRating;
        Add(
            common,
            ("equipped_abilities", string.Join('|', used.Select(ability => $"{ability.Type.Value}_1"))),
            ("dropteam_size", PlayerAnalyticsHelper.GetDropTeamSize(id, gs)), ("component_id", tharn.Id.Value));

        Send(CreatureEvent(life, tharn));
        Send(
        [
            ("component", "weapon"), ("comp_level", tharn.Level), ("dps", life.dps), ("dps_small", life.dps_small),
            ("dps_average", life.dps_medium), ("dps_big", life.dps_large), ("hitrate", life.hitrate),
        ]);
        foreach (var ability in used)
        {
            var use = life.Abilities[ability.Description.AbilityDbId];
            Send(
            [
                ("component", "ability"), ("comp_name", ability.Type.Value), ("comp_level", tharn.Level), ("activetime", use.activetime),
                ("use", use.use), ("damage", use.damage), ("heal", use.heal), ("cdtime", use.cdtime), ("duration", use.duration),
                ("targets", use.targets),
            ]);
        }

        void Send(IReadOnlyList<(string, object?)> own)
        {
            var parameters = new Dictionary<string, object?>(common);
            Add(parameters, [.. own]);
            _facts.Analytics.SendEvent("server/battle_pvp_custom", parameters, player.player_id);
        }
    }

    private static List<(string, object?)> CreatureEvent(BattlePvpCustom life, Meta.Tharn tharn)
    {
        List<(string, object?)> own =
        [
            ("component", "tharn"), ("comp_name", "tharn"), ("comp_level", tharn.Level), ("balance", life.balance),
            ("accumulation", life.accumulation), ("cost", life.cost), ("spawn_wait_time", life.spawn_wait_time), ("earned", life.earned),
            ("kills", life.kills), ("kills_beacon", life.kills_beacon), ("assists", life.assists), ("damage", life.damage),
            ("damage_beacon", life.damage_beacon), ("damage_dot", life.damage_dot), ("damage_taken", life.damage_taken),
            ("lifetime", life.lifetime), ("team_tharns", life.team_tharns), ("enemy_tharns", life.enemy_tharns),
            ("active_tharns", life.active_tharns), ("dropteam", life.dropteam), ("beacons_capture", life.captures),
        ];
        if (life.free_tokens is { } tokens) own.Add(("free_tokens", tokens));
        own.AddRange([("spawn_time", life.spawn_time), ("start_hp", life.start_hp)]);
        if (life.IsDeath)
        {
            own.AddRange(
            [
                ("death_time", life.death_time), ("death_coords_x", life.death_coords_x), ("death_coords_y", life.death_coords_y),
                ("death_coords_z", life.death_coords_z),
            ]);
        }

        return own;
    }

    private static void Add(Dictionary<string, object?> parameters, params ReadOnlySpan<(string Key, object? Value)> values)
    {
        foreach (var (key, value) in values) parameters[key] = value;
    }

    private string GetPlayerLeague(uint client) => GetPlayer(_players[client].player_id).Profile.League.Group.Id.Value;
}
