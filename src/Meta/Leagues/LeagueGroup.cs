namespace Tharn.Meta.Leagues;

using global::Nexarch.Domain.Model.Bundles;

/// <summary>A league: everybody from a rating up, with the match settings that differ for them.</summary>
public sealed record LeagueGroup(string Id, int RatingLeftBound, IReadonlyBundle Attributes)
{
    /// <summary>How many percent more its matches pay, as players are told.</summary>
    public int UiSoftBonus => Attributes.GetInt("ui_bonus_soft", 0);

    /// <inheritdoc cref="UiSoftBonus"/>
    public int UiHardBonus => Attributes.GetInt("ui_bonus_hard", 0);
}

/// <summary>The leagues of a catalog, lowest first.</summary>
public sealed record LeaguesConfig(IReadOnlyList<LeagueGroup> Groups)
{
    public static readonly LeaguesConfig Empty = new([]);

    public LeagueGroup? Find(string? id) => Groups.FirstOrDefault(group => group.Id.Equals(id, StringComparison.OrdinalIgnoreCase));

    /// <summary>The highest league is its own next.</summary>
    public LeagueGroup GetNext(LeagueGroup league) =>
        Groups.FirstOrDefault(group => group.RatingLeftBound > league.RatingLeftBound) ?? league;
}
