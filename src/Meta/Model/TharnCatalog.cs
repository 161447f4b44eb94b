namespace Tharn.Meta.Model;

using global::Nexarch.Common;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Catalogs;
using global::Tharn.Meta.Leagues;
using global::Tharn.Meta.Players;

/// <summary>
/// The game's design data in typed form. It never changes: a new version of the data is a new catalog.
/// </summary>
public sealed class TharnCatalog
{
    public required ICatalog Raw { get; init; }

    public required TharnBlueprintCollection Tharns { get; init; }

    public required AbilityDescriptionCollection Abilities { get; init; }

    public required DetailsCollection<WeaponDetailBlueprint> WeaponDetails { get; init; }

    public required DetailsCollection<ArmorDetailBlueprint> ArmorDetails { get; init; }

    public required DamageTypeCollection DamageTypes { get; init; }

    public required LeaguesConfig Leagues { get; init; }

    public required GearScoreGroups GearScoreGroups { get; init; }

    public IReadOnlyDictionary<string, BotBehaviourStrategy> BotBehaviourStrategies { get; init; } = new BotBehaviourStrategies();

    /// <summary>Null where accounts have no levels.</summary>
    public PlayerProgression? PlayerProgression { get; init; }

    public PremiumConfig PremiumConfig { get; init; }

    /// <summary>Otherwise the gear score decides on matches and their settings.</summary>
    public bool UseLeagueBasedSettings { get; init; }

    /// <summary>The settings of a match: the catalog's, overridden by those of the players' league or gear-score group.</summary>
    public IReadonlyBundle GetGameSettings(IReadonlyBundle matchmakerSettings)
    {
        var group = UseLeagueBasedSettings
            ? matchmakerSettings.GetIntOptional("league_rating").FlatMap(rating => LeagueOf(rating).AsOption()).Map(league => league.Attributes)
            : matchmakerSettings.GetDoubleOptional("gear_score").FlatMap(GearScoreGroups.GetGroup).Map(found => found.Attributes);
        if (!group.TryGetValue(out var overrides) || overrides.IsEmpty) return Raw.Settings;
        return new ReadonlyBundle(new MergedAttributes(Raw.Settings, overrides).ToDictionary(), copyOnWrite: false);
    }

    private LeagueGroup? LeagueOf(int rating) => Leagues.Groups.LastOrDefault(league => league.RatingLeftBound <= rating);
}
