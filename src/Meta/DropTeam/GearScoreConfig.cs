namespace Tharn.Meta;

/// <summary>What each slot of a drop team counts for its gear score, and how far one change may move the score.</summary>
public sealed class GearScoreConfig(
    IReadOnlyDictionary<int, double> slotKs, double dropTeamThreshold, double tharnThreshold, double graceK, double overshootK)
{
    public const string SlotKPathPrefix = "gear_score/slot_k_";
    public const double DefaultSlotK = 1;

    public static readonly BundlePath DropTeamThresholdPath = "gear_score/drop_team_threshold";
    public static readonly BundlePath TharnThresholdPath = "gear_score/tharn_threshold";
    public static readonly BundlePath GraceKPath = "gear_score/grace_k";
    public static readonly BundlePath OvershootKPath = "gear_score/overshoot_k";

    private readonly Dictionary<int, double> _slotKs = new(slotKs);

    public double DropTeamThreshold { get; } = dropTeamThreshold;

    public double TharnThreshold { get; } = tharnThreshold;

    public double GraceK { get; } = graceK;

    public double OvershootK { get; } = overshootK;

    public static GearScoreConfig Create(ICatalogData catalog, IEnumerable<DropTeamSlotDescription> slotDescriptions) => new(
        slotDescriptions.ToDictionary(slot => slot.Number, slot => catalog.Settings.GetDouble(SlotKPath(slot.Number), DefaultSlotK)),
        catalog.Settings.GetDouble(DropTeamThresholdPath, 0),
        catalog.Settings.GetDouble(TharnThresholdPath, 0),
        catalog.Settings.GetDouble(GraceKPath, 1),
        catalog.Settings.GetDouble(OvershootKPath, 1));

    public static BundlePath SlotKPath(int number) => $"{SlotKPathPrefix}{number}";

    public double SlotK(int number) => _slotKs.GetValueOrDefault(number, DefaultSlotK);
}
