using System.Globalization;

namespace Tharn.Meta;

// Numbers that only a match reads.

public static partial class PlayCheck
{
    private const double Most = 1_000_000;

    private static readonly string[] FightPaths =
    [
        "parameters/", "abilityparameters/", "spawn/", "weakspot/", "perkmod/", "ability:", "+price/", "next_point_distance",
        "bot_follow_offset", "match_", "Conquest_", "Elimination_", "gameplay_", "core_", "tower_", "tokens",
    ];

    /// <summary>Some things there have names, such as a "damage_type" or a "StackingMode".</summary>
    private static readonly string[] EndingsOfNames = ["type", "mode"];

    private static readonly string[] Counts =
    [
        "parameters/HealthRegenPerInterval", "parameters/CritFailueNumber", "parameters/acc_reload_per_interval", "parameters/acc_max",
        "parameters/bounces_start", "parameters/StacksToTriggerEffect", "parameters/bullets_per_shot",
    ];

    /// <summary>
    /// Beyond these a match ends at once, lets nobody in, or a part of it stops for everybody. The first that fits holds. Less than
    /// nothing may elsewhere be a loss, or a time without an end.
    /// </summary>
    private static readonly (string Path, double Least, double Most)[] Bounds =
    [
        ("perkmod/", -0.98, 10), ("ability:", -0.98, 10), ("spawn/DurationS_", 0, Most), ("weakspot/HealthCoef", 0, Most),
        ("parameters/max_health", 1, Most), ("parameters/ArmorMaxHP", 0, Most), ("parameters/CarapaceStartHP", 0, Most),
        ("parameters/ForceProtectionHP", 0, Most), ("parameters/acc_", 0, Most), ("tokens/max_step", 1, 7), ("tokens_", 0, Most),
        ("core_ProjectileDamageZoneIntervalS", 0.05, 1), ("match_MaxCombatDurationS", 1, Most), ("match_MaxScore", 1, Most),
        ("match_MaxPreCombatDurationS", 0, 3600), ("match_MaxCombatPreparationDurationS", 0, 3600), ("", -Most, Most),
    ];

    private static IEnumerable<ValidationError> Fights(ICatalog catalog) =>
        from one in FightNumbers(catalog)
        let range = FindRange(one.Path, one.Others)
        from number in one.Numbers
        where number is { } given && !(given >= range.Least && given <= range.Most)
        select Fault(one.Path, $"a match takes a number from {range.Least} to {range.Most}, not {number}", one.Location);

    /// <summary>In their place a match takes numbers of its own, and tells nobody but its log.</summary>
    private static IEnumerable<ValidationError> UnreadNumbers(ICatalog catalog) =>
        from one in FightNumbers(catalog)
        let isCount = Counts.Contains(one.Path, StringComparer.OrdinalIgnoreCase)
        where one.Numbers.Contains(null) || (isCount && one.Value is double)
            // Where only tokens have several, "10,5" would be 105.
            || (one.Numbers.Length > 1 && !one.Path.StartsWith("tokens_", StringComparison.OrdinalIgnoreCase))
        select Fault(
            one.Path, $"a match reads {(isCount ? "a number without a point" : "numbers")} here, not \"{one.Value}\"", one.Location);

    private static IEnumerable<FightNumber> FightNumbers(ICatalog catalog) =>
        from place in Places(catalog)
        from attribute in place.Attributes
        let path = attribute.Key.Value
        where FightPaths.Any(start => path.StartsWith(start, StringComparison.OrdinalIgnoreCase))
            && !EndingsOfNames.Any(end => path.EndsWith(end, StringComparison.OrdinalIgnoreCase))
        let value = attribute.Value.AsObject()
        where value is not bool
        select new FightNumber(path, value, place.Attributes, place.Location);

    private static (double Least, double Most) FindRange(string path, IReadonlyBundle others)
    {
        var (_, least, most) = Bounds.First(bound => path.StartsWith(bound.Path, StringComparison.OrdinalIgnoreCase));
        // Of two that belong together, such as "speed_min" and "speed_max", the first is the smaller one.
        var partner = path.Replace("min", "max", StringComparison.OrdinalIgnoreCase);
        return partner != path && others.GetOptional(partner).TryGetValue(out var limit) && limit.AsObject() is int or long or double
            ? (least, Math.Min(most, limit.AsDouble()))
            : (least, most);
    }

    private sealed record FightNumber(string Path, object Value, IReadonlyBundle Others, IErrorLocation Location)
    {
        /// <summary>Several may stand in one text, as a match reads them: nothing between two commas is none. Null can't be read.</summary>
        public double?[] Numbers { get; } =
        [
            .. from part in Convert.ToString(Value, CultureInfo.InvariantCulture)!.Split(',', StringSplitOptions.RemoveEmptyEntries)
                   .DefaultIfEmpty("")
               select double.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : default(double?),
        ];
    }
}
