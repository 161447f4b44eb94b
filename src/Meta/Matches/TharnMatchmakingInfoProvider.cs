/*
 * Builds the attributes by which the matchmaker judges a player, from the drop team, the profile
 * and the experiments of one snapshot. TharnMatchmaker reads them back through the same path
 * constants and puts a default in place of a number that is absent. Its Heed also takes each path
 * listed in All out of what a client says, so the list and the paths written here have to stay in
 * step.
 */
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Tells the matchmaker how strong and how experienced a player is.</summary>
public sealed class TharnMatchmakingInfoProvider : IMatchmakingInfoProvider
{
    public static readonly BundlePath GearScoreAttr = "gs";
    public static readonly BundlePath SlotsGearScoreAttr = "gs_slots";
    public static readonly BundlePath GamesCountAttr = "games_count";
    public static readonly BundlePath LeagueRating = "league/rating";
    public static readonly BundlePath RealmAttr = "realm";
    public static readonly BundlePath WinRateAttr = "win_rate";
    public static readonly BundlePath SpawnTypeExperimentGroupAttr = "spawn_type_ab_group";
    public static readonly BundlePath PlayerLevelAttr = "player_level";

    /// <summary>Some are missing while the game doesn't know them.</summary>
    internal static readonly IReadOnlyList<BundlePath> All =
    [
        GearScoreAttr, SlotsGearScoreAttr, GamesCountAttr, LeagueRating, RealmAttr, WinRateAttr, SpawnTypeExperimentGroupAttr,
        PlayerLevelAttr,
    ];

    private static readonly ExperimentId BattleDurationExperiment = new("battle_duration_test");

    public IReadonlyBundle GetMatchmakingInfo(IOperationContext context, ICatalog catalog, PlayerSnapshot player)
    {
        var typedCatalog = TharnCatalog.Create(catalog);
        var vector = DropTeamVectorCalculator.Calculate(typedCatalog, player);
        var profile = new TharnProfile(typedCatalog, new ProfileUnion(player.Profile));
        var info = new Dictionary<BundlePath, BundleValue>
        {
            [GearScoreAttr] = vector.GearScore,
            [SlotsGearScoreAttr] = vector.SlotGearScore,
            [GamesCountAttr] = profile.BattleStatistics.GamesCount,
            [LeagueRating] = profile.League.Rating.Value,
        };
        // The realm is the number of the player's group in the battle duration experiment; without
        // a group the key stays out.
        player.Experiments.GetExperimentGroup(BattleDurationExperiment).Just(group => info[RealmAttr] = (int)group);
        // An unknown rate is left out and not written as 0, because the matchmaker then takes the
        // league's default, while 0 would mark somebody who never wins.
        profile.WinHistory.WinRate.Just(rate => info[WinRateAttr] = rate.Value);
        // TharnMatchmaker casts this number back to ExperimentGroup when it resolves the spawn
        // type.
        player.Experiments.GetExperimentGroup(TharnExperiments.SpawnType).Just(group => info[SpawnTypeExperimentGroupAttr] = (int)group);
        profile.Progression.Just(progression => info[PlayerLevelAttr] = progression.CurrentLevel);
        return new ReadonlyBundle(info, copyOnWrite: false);
    }
}
