namespace Tharn.Meta;

/// <summary>How the creatures of a drop team add up to the team's gear score, and how fast that score follows a change.</summary>
public sealed class GearScoreConfig(
    IReadOnlyDictionary<int, double> slotKs, double dropTeamThreshold, double tharnThreshold, double graceK, double overshootK)
{
    public const double DefaultSlotK = 1;

    private readonly Dictionary<int, double> _slotKs = slotKs.ToDictionary();

    /// <summary>A change of the team's score below it counts at once.</summary>
    public double DropTeamThreshold => dropTeamThreshold;

    /// <summary>A change of one creature's score below it counts at once.</summary>
    public double TharnThreshold => tharnThreshold;

    /// <summary>How much of a risen score counts; the rest stays with the old one.</summary>
    public double GraceK => graceK;

    /// <summary>What a fallen score is multiplied with.</summary>
    public double OvershootK => overshootK;

    public static GearScoreConfig Create(ICatalogData catalog, IEnumerable<DropTeamSlotDescription> slots) => new(
        slots.ToDictionary(slot => slot.Number, slot => catalog.Settings.GetDouble(SlotKPath(slot.Number), DefaultSlotK)),
        catalog.Settings.GetDouble("gear_score/drop_team_threshold", 0),
        catalog.Settings.GetDouble("gear_score/tharn_threshold", 0),
        catalog.Settings.GetDouble("gear_score/grace_k", 1),
        catalog.Settings.GetDouble("gear_score/overshoot_k", 1));

    public static BundlePath SlotKPath(int number) => $"gear_score/slot_k_{number}";

    /// <summary>The weight of a slot in the team's score.</summary>
    public double SlotK(int number) => _slotKs.GetValueOrDefault(number, DefaultSlotK);
}
