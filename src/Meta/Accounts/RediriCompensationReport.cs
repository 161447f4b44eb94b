/*
 * Plain data that lists compensation as a currency and an amount per lost thing. Weapons, armors
 * and perks are grouped by creature, while gems form one flat list with a count. TharnProfile
 * keeps the report as text, and RemoveRediriCompensationReportCommand deletes it.
 */
using System.Text.Json.Serialization;

namespace Tharn.Meta;

/// <summary>What a player got for equipment that a change of the game took away; stored in the profile as JSON.</summary>
public sealed class RediriCompensationReport(
    Dictionary<int, List<RediriCompensationReport.ThingCompensation>> weapons,
    Dictionary<int, List<RediriCompensationReport.ThingCompensation>> armors,
    Dictionary<int, List<RediriCompensationReport.ThingCompensation>> perks,
    List<RediriCompensationReport.GemCompensation> gems)
{
    // By the creature's id in the content database.
    public Dictionary<int, List<ThingCompensation>> Weapons { get; set; } = weapons;

    public Dictionary<int, List<ThingCompensation>> Armors { get; set; } = armors;

    public Dictionary<int, List<ThingCompensation>> Perks { get; set; } = perks;

    public List<GemCompensation> Gems { get; set; } = gems;

    /// <summary>
    /// System.Text.Json matches constructor parameters to properties by name, ignoring case, so a
    /// parameter and its property must be renamed together, and stored reports keep the old name.
    /// </summary>
    public sealed class ThingCompensation(int dbId, int? level, string currency, int amount)
    {
        public int DbId { get; set; } = dbId;
        public int? Level { get; set; } = level;
        public string Currency { get; set; } = currency;
        public int Amount { get; set; } = amount;
    }

    public sealed class GemCompensation(PerkGemKind kind, int size, int count, string currency, int amount)
    {
        /// <summary>
        /// The kind is written by name, not number: reordering the enum leaves stored reports
        /// readable, renaming a member does not.
        /// </summary>
        [JsonConverter(typeof(JsonStringEnumConverter<PerkGemKind>))]
        public PerkGemKind Kind { get; set; } = kind;
        public int Size { get; set; } = size;
        public int Count { get; set; } = count;
        public string Currency { get; set; } = currency;
        public int Amount { get; set; } = amount;
    }
}
