namespace Tharn.Meta;

/// <summary>A league: everybody from a rating up, with what matches pay there and how they are put together.</summary>
public sealed class LeagueGroup
{
    public required LeagueGroupId Id { get; init; }

    public required int RatingLeftBound { get; init; }

    /// <summary>How many percent more its matches pay, as players are told.</summary>
    public required int UiSoftBonus { get; init; }

    /// <inheritdoc cref="UiSoftBonus"/>
    public required int UiHardBonus { get; init; }

    public required IGameRewardsConfig Rewards { get; init; }

    public required SpawnTypeConfig SpawnConfig { get; init; }

    /// <summary>Whatever a match reads from the settings may stand here for one league.</summary>
    public required IReadonlyBundle Attributes { get; init; }

    public required MatchingConfig MatchingConfig { get; init; }

    public required TeamSizeConfig TeamSize { get; init; }

    public static Validated<LeagueGroup> CreateFrom(IReadonlyBundle settings, ItemBlueprint blueprint) =>
        Protected.Result(protector => new LeagueGroup
        {
            Id = new LeagueGroupId(blueprint.Id.Value),
            RatingLeftBound = protector.Strip(Validate.ShouldHasIntAttr(blueprint, "rating")),
            Rewards = protector.Strip(LeagueGroupRewards.CreateFrom(blueprint)),
            UiSoftBonus = protector.Strip(Validate.ShouldHasIntAttr(blueprint, "ui_bonus_soft")),
            UiHardBonus = protector.Strip(Validate.ShouldHasIntAttr(blueprint, "ui_bonus_hard")),
            SpawnConfig = protector.Strip(SpawnTypeConfig.Create(blueprint)),
            Attributes = blueprint.Attributes,
            MatchingConfig = MatchingConfig.Create(settings, blueprint.Attributes),
            TeamSize = TeamSizeConfig.Create(blueprint.Attributes),
        }, blueprint);
}
