/*
 * Checks how a catalog picks the settings for one player: by gear score or by league rating, as
 * UseLeagueBasedSettings says, with the group's bundle laid over the catalog's own settings. The
 * catalog is put together by hand with only the parts this needs.
 */
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Meta;

namespace MatchCatalogTests;

public sealed class TharnCatalogTests
{
    /// <summary>Groups from 0 and from 1000, leagues from 0 and from 50; each sets "x" to its bound.</summary>
    [Theory]
    [InlineData(false, "gear_score", -5, "0")]
    [InlineData(false, "gear_score", 999, "0")]
    [InlineData(false, "gear_score", 1000, "1000")]
    [InlineData(false, "league_rating", 60, "own")]
    [InlineData(true, "league_rating", 60, "50")]
    [InlineData(true, "gear_score", 1000, "own")]
    public void Unlike_players_play_with_unlike_settings(bool byLeague, string setting, int value, string expected)
    {
        // The value "own" shows that no group was applied. With byLeague false a league rating of
        // 60 is not looked at, so "own" stays; with true it lands in the league from 50. A gear
        // score of -5 lies below every bound and still gets the group from 0.
        var own = Bundle("x", "own");
        var data = new CatalogData(own, [], [], CatalogData.Empty.ItemBlueprintsById, [], [], [], CatalogData.Empty.PushNotificationMessages, [],
            CatalogProgressions.Empty);
        var catalog = new TharnCatalog
        {
            Raw = new Catalog(CatalogVersion.Initial, data, []),
            Tharns = TharnBlueprintCollection.Empty,
            Abilities = new AbilityDescriptionCollection([]),
            WeaponDetails = DetailsCollection<WeaponDetailBlueprint>.Empty,
            ArmorDetails = DetailsCollection<ArmorDetailBlueprint>.Empty,
            DamageTypes = new DamageTypeCollection(),
            Leagues = new LeaguesConfig([new LeagueGroup("a", 0, Bundle("x", "0")), new LeagueGroup("b", 50, Bundle("x", "50"))]),
            GearScoreGroups = new GearScoreGroups([new GearScoreGroup(1000, Bundle("x", "1000")), new GearScoreGroup(0, Bundle("x", "0"))]),
            UseLeagueBasedSettings = byLeague,
        };

        Assert.Equal(expected, catalog.GetGameSettings(Bundle(setting, value))["x"].AsString());
        // The group's value must not be written into the catalog's own bundle, which serves all
        // players.
        Assert.Equal("own", own["x"].AsString());
    }

    private static ReadonlyBundle Bundle(string path, BundleValue value) =>
        new(new Dictionary<BundlePath, BundleValue> { [path] = value }, copyOnWrite: true);
}
