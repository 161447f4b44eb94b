using Nexarch.Domain.Model.Bundles;

namespace Tharn.Meta.Leagues;

/// <summary>A league: everybody from a rating up, with the match settings that differ for them.</summary>
public sealed record LeagueGroup(string Id, int RatingLeftBound, IReadonlyBundle Attributes);

/// <summary>The leagues of a catalog, lowest first.</summary>
public sealed record LeaguesConfig(IReadOnlyList<LeagueGroup> Groups)
{
    public static readonly LeaguesConfig Empty = new([]);
}
