/*
 * Gathers the facts of one creature's life in mutable public fields and flattens them into a
 * dictionary of column names and values. ToDictionary takes nearly all its keys from the names of
 * the fields, so renaming a field renames its column. The lists go out as one delimited text,
 * except for the slot lists, which get a column per entry. BotSpawnEvent lets the base build its
 * values, adds two of its own and answers with another event name. The text conversions share one
 * StringBuilder per event, so two threads must not convert the same event at once.
 */
using System.Globalization;
using System.Text;

namespace Tharn.Net.Metrics;

/// <summary>One life of a creature, as the analytics receives it. The fields carry the names of its columns; times are seconds.</summary>
public class PlayerSpawnEvent(string? userId)
{
    /// <summary>
    /// Stands before, between and after the items: the kills 7 and 12 become "|7|12|", so a search
    /// for "|7|" does not hit 17.
    /// </summary>
    public const string ArraySeparator = "|";

    /// <summary>
    /// Only the starting capacity of the damage lists; they grow beyond it.
    /// </summary>
    private const int Opponents = 6;
    private const int Slots = 3;
    /// <summary>
    /// Reused by ToText, which clears it first. The texts returned earlier are strings of their own
    /// and stay as they were.
    /// </summary>
    private readonly StringBuilder _text = new();

    /// <summary>
    /// Not among the values of ToDictionary: whoever sends the event has to read it here.
    /// </summary>
    public readonly string? serveruserid = userId;
    public string? battle_id;
    public bool local_battle;
    public bool spawned_bot;
    public bool ended_bot;

    /// <summary>Counts the lives of the match.</summary>
    public int spawn_id;
    public int tharn_id;
    public string? tharn_name;
    public int tharn_level;
    public readonly List<DropTeamItem> dropteam = new(5);
    public readonly List<DropTeamItem> dropteam_available = new(5);
    public float dropteam_score;
    public int lifetime;
    public int spawn_time;
    /// <summary>
    /// Null while there is no death to report; the column is then left out.
    /// </summary>
    public int? death_time;
    public int spawn_wait_time;

    /// <summary>The lives that this one ended.</summary>
    public readonly List<int> kills_detailed = new(5);
    public int assists;
    public int kills_beacon;
    public int beacons_capture;
    public int damage_beacon;
    public int damage_dealt_hp;
    public int damage_dealt_shield;
    /// <summary>
    /// Written beside the total in damage_dealt_hp. Neither is computed from the other, so whoever
    /// fills them has to keep them in step.
    /// </summary>
    public readonly List<DamageItem> damage_dealt_detailed_hp = new(Opponents);
    public readonly List<DamageItem> damage_dealt_detailed_shield = new(Opponents);
    public int damage_received_hp;
    public int damage_received_shield;
    public readonly List<DamageItem> damage_received_detailed_hp = new(Opponents);
    public readonly List<DamageItem> damage_received_detailed_shield = new(Opponents);
    /// <summary>
    /// Starts as unknown, the member with the value 0. It is sent by name, so renaming a member of
    /// the enum changes the data.
    /// </summary>
    public Reason reason;
    public int? killer_spawn_id;
    public Vector3? killer_coords;
    /// <summary>
    /// Not nullable, unlike killer_coords: its three columns are written even when nobody has set
    /// it.
    /// </summary>
    public Vector3 death_coords;
    public int start_hp;
    public string? player_team;
    public string? squad_id;
    public readonly List<string> weapon_slot = new(Slots);
    public readonly List<string> armor_slot = new(Slots);
    public readonly List<string> ability_slot = new(Slots);

    public virtual string Name => "player_spawn";

    /// <summary>
    /// Builds a new dictionary at each call, from the fields as they stand. Numbers and flags keep
    /// their types; only lists and the reason turn into text. Strings that are null keep their key
    /// with a null value, whereas a missing death time or killer leaves out the key.
    /// </summary>
    public virtual Dictionary<string, object?> ToDictionary()
    {
        var values = new Dictionary<string, object?>(50)
        {
            [nameof(battle_id)] = battle_id,
            [nameof(local_battle)] = local_battle,
            [nameof(spawned_bot)] = spawned_bot,
            [nameof(ended_bot)] = ended_bot,
            [nameof(spawn_id)] = spawn_id,
            [nameof(tharn_id)] = tharn_id,
            [nameof(tharn_name)] = tharn_name,
            [nameof(tharn_level)] = tharn_level,
            [nameof(dropteam)] = ToText(dropteam),
            [nameof(dropteam_available)] = ToText(dropteam_available),
            ["dropteam_size"] = dropteam.Count,
            [nameof(dropteam_score)] = dropteam_score,
            [nameof(lifetime)] = lifetime,
            [nameof(spawn_time)] = spawn_time,
        };
        // Without a death the key is absent, because a 0 would read as a real time.
        if (death_time is { } deathTime) values[nameof(death_time)] = deathTime;
        values[nameof(spawn_wait_time)] = spawn_wait_time;
        // Counted from the list, so the number can't disagree with kills_detailed.
        values["kills"] = kills_detailed.Count;
        values[nameof(kills_detailed)] = ToText(kills_detailed);
        values[nameof(assists)] = assists;
        values[nameof(kills_beacon)] = kills_beacon;
        values[nameof(beacons_capture)] = beacons_capture;
        values[nameof(damage_beacon)] = damage_beacon;
        values[nameof(damage_dealt_hp)] = damage_dealt_hp;
        values[nameof(damage_dealt_detailed_hp)] = ToText(damage_dealt_detailed_hp);
        values[nameof(damage_dealt_shield)] = damage_dealt_shield;
        values[nameof(damage_dealt_detailed_shield)] = ToText(damage_dealt_detailed_shield);
        values[nameof(damage_received_hp)] = damage_received_hp;
        values[nameof(damage_received_detailed_hp)] = ToText(damage_received_detailed_hp);
        values[nameof(damage_received_shield)] = damage_received_shield;
        values[nameof(damage_received_detailed_shield)] = ToText(damage_received_detailed_shield);
        values[nameof(reason)] = reason.ToString();
        if (killer_spawn_id is { } killer) values[nameof(killer_spawn_id)] = killer;
        // Gives three columns or none, never a part of a position.
        if (killer_coords is { } killerCoords) AddCoords(values, nameof(killer_coords), killerCoords);
        AddCoords(values, nameof(death_coords), death_coords);
        values[nameof(start_hp)] = start_hp;
        values[nameof(player_team)] = player_team;
        values[nameof(squad_id)] = squad_id;
        AddSlots(values, nameof(weapon_slot), weapon_slot);
        AddSlots(values, nameof(armor_slot), armor_slot);
        AddSlots(values, nameof(ability_slot), ability_slot);
        return values;
    }

    /// <summary>
    /// Splits a position into one column per axis: death_coords becomes death_coords_x,
    /// death_coords_y and death_coords_z.
    /// </summary>
    private static void AddCoords(Dictionary<string, object?> values, string name, Vector3 position)
    {
        values[name + "_x"] = position.X;
        values[name + "_y"] = position.Y;
        values[name + "_z"] = position.Z;
    }

    /// <summary>
    /// Numbers the columns from 1 while the list counts from 0: two weapons give weapon_slot_1 and
    /// weapon_slot_2. An empty list adds no column, so the set of keys differs between events.
    /// </summary>
    private static void AddSlots(Dictionary<string, object?> values, string name, List<string> slots)
    {
        for (var i = 0; i < slots.Count; i++) values[$"{name}_{i + 1}"] = slots[i];
    }

    /// <summary>
    /// An empty list gives an empty text, not a lone separator. Otherwise each item is followed by
    /// a separator, and one more opens the text.
    /// </summary>
    private string ToText<T>(List<T> items)
    {
        if (items.Count == 0) return "";
        _text.Clear().Append(ArraySeparator);
        // The invariant culture reaches items that take a format provider, such as the ints of
        // kills_detailed. The record structs are written by their own ToString.
        foreach (var item in items) _text.Append(CultureInfo.InvariantCulture, $"{item}").Append(ArraySeparator);
        return _text.ToString();
    }

    /// <summary>How the life ended.</summary>
    public enum Reason
    {
        /// <summary>The creature still lives.</summary>
        unknown = 0,

        /// <summary>With the match.</summary>
        finish = 1,

        /// <summary>By a player.</summary>
        death = 2,

        /// <summary>By anything else.</summary>
        death_env = 3,
    }

    public readonly record struct DropTeamItem(string? tharn_name, int tharn_level)
    {
        public override string ToString() => $"{tharn_name}_{tharn_level}";
    }

    /// <summary>What passed between this life and one other.</summary>
    public record struct DamageItem(int damage_amount, string damage_type, int spawn_id)
    {
        /// <summary>
        /// The other life comes first here, although the constructor takes the amount first: 340
        /// damage of type "fire" with life 12 gives "12_340_fire". With an empty type it is
        /// "12_340", without a trailing underscore.
        /// </summary>
        public override readonly string ToString() =>
            damage_type.Length == 0 ? $"{spawn_id}_{damage_amount}" : $"{spawn_id}_{damage_amount}_{damage_type}";
    }
}

/// <summary>The life of a creature whose place in the match is a bot's.</summary>
public sealed class BotSpawnEvent(string? userId) : PlayerSpawnEvent(userId)
{
    public string? bot_preset;
    public bool force_kill;

    public override string Name => "bot_spawn";

    /// <summary>
    /// The base has to run first, since it creates the dictionary that the two bot columns are
    /// added to.
    /// </summary>
    public override Dictionary<string, object?> ToDictionary()
    {
        var values = base.ToDictionary();
        values[nameof(bot_preset)] = bot_preset;
        values[nameof(force_kill)] = force_kill;
        return values;
    }
}
