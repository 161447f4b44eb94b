namespace Tharn.Meta;

/// <summary>A range of gear scores whose players have settings of their own.</summary>
public sealed class GearScoreGroup
{
    public static readonly Tag Tag = "GearScoreGroup";

    private static readonly BundlePath LeagueInitialRatingAttr = "league/initial_rating";

    private readonly LeagueRating _initialLeagueRating;
    private readonly TestInitialLeagueRatings _testInitialLeagueRatings;

    private GearScoreGroup(IReadonlyBundle settings, IReadonlyBundle attributes, TestInitialLeagueRatings testInitialLeagueRatings)
    {
        _testInitialLeagueRatings = testInitialLeagueRatings;
        double min = Nexarch.Domain.Model.Description.Attributes.Double("GearScoreMin");
        GearScoreMin = min;
        MatchingConfig = MatchingConfig.Create(settings, attributes);
        TeamSize = TeamSizeConfig.Create(attributes);
        Attributes = attributes;
        Option<LeagueRating> rating = Nexarch.Domain.Model.Description.Attributes.Custom(
            blueprint => LeagueRating.OptionalFrom(blueprint, LeagueInitialRatingAttr));
        _initialLeagueRating = rating.GetOrElse(LeagueRating.Zero);
    }

    /// <summary>The lowest score that belongs to it.</summary>
    public GearScore GearScoreMin { get; }

    public MatchingConfig MatchingConfig { get; }

    /// <summary>They take the place of the catalog's settings in matches of the group.</summary>
    public IReadonlyBundle Attributes { get; }

    public TeamSizeConfig TeamSize { get; }

    public static bool IsGearScoreGroup(ItemBlueprint blueprint) => blueprint.HasTag(Tag);

    public static Validated<GearScoreGroup> Create(ICatalog catalog, ItemBlueprint blueprint) =>
        TestInitialLeagueRatings.Parse(catalog.Settings, blueprint, LeagueInitialRatingAttr).FlatMap(testRatings =>
            Parsers.Parse(catalog, blueprint, _ => new GearScoreGroup(catalog.Settings, blueprint.Attributes, testRatings)));

    /// <summary>The league rating with which a player of this group begins.</summary>
    public LeagueRating ResolveInitialLeagueRating(Func<ExperimentId, Option<ExperimentGroup>> experiments) =>
        _testInitialLeagueRatings.Resolve(experiments).GetOrElse(_initialLeagueRating);
}
