using System.Globalization;
using System.Text;
using Tharn.Meta;

namespace Tharn.Net.Metrics;

// What the battle analytics keep between events. Fields are named as the analytics know them.

/// <summary>How a match went for a team.</summary>
public enum TeamMatchResult
{
    Win = 0,
    Loss = 1,
    Drawn = 2,
    Error = 3,
}

/// <summary>Why a creature's life ended.</summary>
public enum TharnFinishReason
{
    unknown = 0,
    finish = 1,
    leave = 2,
    death = 3,
    death_env = 4,
}

/// <summary>One ability in one life.</summary>
public sealed record AbilityUse(int use, int damage, int heal, int cdtime, int activetime, int duration, int targets);

/// <summary>One life of a creature.</summary>
public sealed class BattlePvpCustom
{
    public DateTime timestamp;
    public int tharn_db_id;
    public int tharn_slot;
    public int spawn_count;
    public TharnFinishReason reason;
    public int balance;
    public int accumulation;
    public int cost;
    public int earned;
    public int kills;
    public Dictionary<uint, uint> killed_tharn_count_by_id = [];
    public int kills_beacon;
    public int assists;
    public int damage;
    public int damage_dot;
    public int damage_beacon;
    public int damage_taken;
    public int captures;
    public int lifetime;
    public string spawn_point = "";
    public string active_tharns = "";
    public string dropteam = "";
    public string team_tharns = "";
    public string enemy_tharns = "";
    public int damage_env;
    public int dps;
    public int dps_small;
    public int dps_medium;
    public int dps_large;
    public int spawn_wait_time;
    public double hitrate;
    public int? free_tokens;
    public double death_coords_x;
    public double death_coords_y;
    public double death_coords_z;
    public int death_time;
    public int spawn_time;
    public int start_hp;
    public readonly Dictionary<int, AbilityUse> Abilities = [];

    public bool IsDeath => reason is TharnFinishReason.death or TharnFinishReason.death_env;

    public override string ToString()
    {
        var text = RecordText.Lines(
            ("timestamp: ", $"{timestamp:G}"), ("tharn_slot: ", tharn_slot), ("spawn_count: ", spawn_count), ("reason: ", reason),
            ("balance: ", balance), ("accumulation: ", accumulation), ("cost: ", cost), ("earned: ", earned), ("kills: ", kills),
            ("kills_beacon: ", kills_beacon), ("assists: ", assists), ("damage: ", damage), ("damage_dot: ", damage_dot),
            ("damage_beacon: ", damage_beacon), ("damage_taken ", damage_taken), ("lifetime: ", lifetime), ("spawn_point: ", spawn_point),
            ("active_tharns: ", active_tharns), ("dropteam: ", dropteam), ("team_tharns: ", team_tharns), ("enemy_tharns: ", enemy_tharns),
            ("damage_env: ", damage_env), ("dps: ", dps), ("dps_small: ", dps_small), ("dps_medium: ", dps_medium),
            ("dps_large: ", dps_large),
            ("spawn_wait_time: ", spawn_wait_time), ("hitrate: ", hitrate.ToString(CultureInfo.InvariantCulture)));
        if (free_tokens is { } tokens) text += RecordText.Lines(("free_tokens: ", tokens));
        text += RecordText.Lines(("start_hp: ", start_hp), ("spawn_time: ", spawn_time));
        if (IsDeath)
        {
            text += RecordText.Lines(
                ("death_coords_x: ", death_coords_x), ("death_coords_y: ", death_coords_y), ("death_coords_z: ", death_coords_z),
                ("death_time: ", death_time));
        }

        return text + string.Concat(Abilities.Select(ability => RecordText.Lines(
            ("Ability ", $"{ability.Key} stats:"), ("use: ", ability.Value.use), ("damage: ", ability.Value.damage),
            ("heal: ", ability.Value.heal),
            ("cdtime: ", ability.Value.cdtime), ("activetime: ", ability.Value.activetime), ("duration: ", ability.Value.duration),
            ("targets: ", ability.Value.targets))));
    }
}

/// <summary>What is kept of a player for the whole match.</summary>
public sealed class PlayerCache
{
    public string player_id = "";
    public uint team_id;
    public DateTime start_ts;
    public int tharn_spawns;
    public int token_spent;
    public readonly List<BattlePvpCustom> battle_pvp_custom = [];

    /// <summary>Those that the player led himself, each as far as he did.</summary>
    public readonly List<BattlePvpCustom> OwnLives = [];

    /// <summary>The kills of the current life that are booked already, by the creature that fell.</summary>
    public readonly Dictionary<uint, uint> CountedKills = [];

    public readonly Absence Absence = new();
    public int startedGameNumber;
    public int finishedGamesCount;
    public double[]? mmVector;
    public double gearScore;
    public int mmLeagueRating;
}

/// <summary>The whole match at the end of a period.</summary>
public sealed class GlobalBattleFinish
{
    public string map = "";
    public TeamMatchResult team_1_result;
    public GameFinishReason reason;
    public int bots_start;
    public int bots_end;
    public int team_1_bots_start;
    public int team_1_bots_end;
    public int team_2_bots_start;
    public int team_2_bots_end;
    public string period = "";
    public string team_1_tharns = "";
    public string team_2_tharns = "";
    public string team_1_beacons = "";
    public string team_2_beacons = "";
    public int team_1_score;
    public int team_2_score;

    public override string ToString() => RecordText.Lines(
        ("map: ", map), ("team_1_result: ", team_1_result), ("reason: ", reason), ("bots_start: ", bots_start), ("bots_end: ", bots_end),
        ("team_1_bots_start: ", team_1_bots_start), ("team_1_bots_end: ", team_1_bots_end), ("period: ", period),
        ("team_1_tharns: ", team_1_tharns), ("team_2_tharns: ", team_2_tharns), ("team_1_beacons: ", team_1_beacons),
        ("team_2_beacons: ", team_2_beacons), ("team_1_score: ", team_1_score), ("team_2_score: ", team_2_score));
}

/// <summary>One player at the end of a period.</summary>
public sealed class PlayerBattleFinish
{
    public string player_id = "";
    public string map = "";
    public int battle_time;
    public int time_in_battle;
    public EndType end_type;
    public TeamMatchResult player_result;
    public int bots_start;
    public int bots_end;
    public string player_team = "";
    public int kills;
    public int kills_beacon;
    public int deaths;
    public int assists;
    public int damage;
    public int damage_beacon;
    public int beacon_capture;
    public int tharn_spawns;
    public int token_spent;
    public int token_earned;
    public string period = "";
    public int deaths_env;
    public DateTime start_ts;
    public DateTime create_ts;
    public int bot_time;

    public int SinceStart => Math.Abs((int)(start_ts - create_ts).TotalSeconds);

    public override string ToString() => RecordText.Lines(
        ("player_id: ", player_id), ("map: ", map), ("battle_time: ", battle_time), ("time_in_battle: ", time_in_battle),
        ("end_type: ", end_type), ("player_result: ", player_result), ("bots_start: ", bots_start), ("bots_end: ", bots_end),
        ("player_team: ", player_team), ("kills: ", kills), ("kills_beacon: ", kills_beacon), ("deaths: ", deaths), ("assists: ", assists),
        ("damage: ", damage), ("damage_beacon: ", damage_beacon), ("beacon_capture: ", beacon_capture), ("tharn_spawns: ", tharn_spawns),
        ("token_spent: ", token_spent), ("token_earned: ", token_earned), ("period: ", period), ("deaths_env: ", deaths_env),
        ("start_ts: ", $"{start_ts:G}"), ("create_ts: ", $"{create_ts:G}"));
}

/// <summary>One capture tower of the match.</summary>
public sealed class TowerStatistics
{
    public string Id = "";
    public int TimeUnderTeam1ControlInSeconds;
    public int TimeUnderTeam2ControlInSeconds;
    public int Team1CapturesCount;
    public int Team2CapturesCount;
}

internal static class RecordText
{
    public static string Lines(params ReadOnlySpan<(string Label, object? Value)> items)
    {
        var text = new StringBuilder();
        foreach (var (label, value) in items) text.Append(label).Append(value).AppendLine();
        return text.ToString();
    }
}
