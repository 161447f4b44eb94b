namespace Tharn.Meta;

/// <summary>Finds the group of a gear score.</summary>
public sealed class GearScoreGroups
{
    private readonly IReadOnlyList<GearScoreGroup> _orderedGroups;

    private GearScoreGroups(IReadOnlyList<GearScoreGroup> orderedGroups) => _orderedGroups = orderedGroups;

    public bool IsEmpty => _orderedGroups.Count == 0;

    public static Validated<GearScoreGroups> Create(ICatalog catalog) => catalog.ItemBlueprints
        .Where(GearScoreGroup.IsGearScoreGroup).ReadItems(blueprint => GearScoreGroup.Create(catalog, blueprint)).FlatMap(Create);

    /// <summary>No two groups may begin at the same score.</summary>
    public static Validated<GearScoreGroups> Create(IReadOnlyCollection<GearScoreGroup> groups)
    {
        var duplicates = groups.GroupBy(group => group.GearScoreMin).Where(same => same.Count() > 1).Select(same => same.Key.Value)
            .ToList();
        return duplicates.Count > 0
            ? Validated.Fail<GearScoreGroups>("blueprint", $"Duplicate gear score groups: {string.Join(", ", duplicates)}")
            : Validated.Success(new GearScoreGroups([.. groups.OrderBy(group => group.GearScoreMin.Value)]));
    }

    /// <summary>The lowest group takes whatever is below it too.</summary>
    public Option<GearScoreGroup> GetGroup(GearScore gearScore) =>
        _orderedGroups.Where(group => group.GearScoreMin.Value <= gearScore.Value).LastOrDefault(_orderedGroups.FirstOrDefault()!)
        .AsOption();

    /// <summary>What a match of such players reads in place of the catalog's settings.</summary>
    public IReadonlyBundle GameModeSettings(GearScore gearScore) =>
        GetGroup(gearScore).Map(group => group.Attributes).GetOrElse(ReadonlyBundle.Empty);
}
