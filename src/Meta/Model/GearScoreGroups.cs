namespace Tharn.Meta.Model;

using global::Nexarch.Common;
using global::Nexarch.Domain.Model.Bundles;

/// <summary>Players of a gear score from the minimum up, with the match settings that differ for them.</summary>
public sealed record GearScoreGroup(double GearScoreMin, IReadonlyBundle Attributes);

/// <summary>The groups by which matches of unlike strength get settings of their own; there may be none.</summary>
public sealed class GearScoreGroups(IEnumerable<GearScoreGroup> groups)
{
    private readonly GearScoreGroup[] _orderedGroups = [.. groups.OrderBy(group => group.GearScoreMin)];

    /// <summary>The first group for a score below all.</summary>
    public Option<GearScoreGroup> GetGroup(double gearScore) =>
        (_orderedGroups.LastOrDefault(group => group.GearScoreMin <= gearScore) ?? _orderedGroups.FirstOrDefault()).AsOption();
}
