namespace Tharn.Meta.Tests;

public sealed class TharnCatalogTests
{
    [Fact]
    public void The_least_content_is_a_catalog_that_can_be_played()
    {
        var catalog = TharnCatalog.CreateWithValidation(new TestCatalog().Raw(), validateOfferConditions: true);
        Assert.Equal("", string.Join(Environment.NewLine, catalog.Errors.Concat(PlayCheck.FindMistakes(catalog.Value))));
    }

    /// <summary>Even one that makes its parser throw doesn't hide the others.</summary>
    [Fact]
    public void Mistakes_of_all_pieces_are_reported_together()
    {
        var raw = new TestCatalog()
            .Unset("gdpr_version")
            .Set("squads/max_members", "many")
            .Set("heatmap_settings", "sometimes")
            .Set("login_refresh_period_sec", "daily")
            .Set("player_name_valid_chars", "65-90,x")
            .With("old_initial", ("new_tharn_id", "beta_showcase"))
            .Raw();
        var report = Assert.Throws<InvalidOperationException>(() => TharnCatalog.Create(raw)).Message;
        Assert.StartsWith("Can't get Catalog value:", report);
        Assert.All(
            [
                "- attr/gdpr_version: ", "- attr/squads/max_members: ", "Can't convert 'String' to 'Boolean'", "- attr/login_refresh_period_sec: ",
                "- player_name_valid_chars: Unexpected range expression: 'x'", "Both tharns must have the same base balance, but they have: alpha, beta",
            ],
            mistake => Assert.Contains(mistake, report));
    }

    /// <summary>Groups from 0 and from 1000, leagues from 0 and from 50; each sets "x" to its bound.</summary>
    [Theory]
    [InlineData(false, "gear_score", -5.0, "0")]
    [InlineData(false, "gear_score", 999.0, "0")]
    [InlineData(false, "gear_score", 1000.0, "1000")]
    [InlineData(false, "league_rating", 60, "own")]
    [InlineData(true, "league_rating", 60, "50")]
    [InlineData(true, "gear_score", 1000.0, "own")]
    public void Unlike_players_play_with_unlike_settings(bool byLeague, string setting, object value, string expected)
    {
        var catalog = TharnCatalog.Create(new TestCatalog()
            .Set("x", "own")
            .Set("mm/use_league_based_settings", byLeague)
            .With("beginners", ("x", "0"))
            .Item("others", "GearScoreGroup", ("GearScoreMin", 1000.0), ("x", "1000"))
            .With("bronze", ("x", "0"))
            .Item("silver", "league", ("rating", 50), ("ui_bonus_soft", 0), ("ui_bonus_hard", 0), ("x", "50"))
            .Raw());
        var request = new DetachedMutableBundle();
        request[setting] = value is int whole ? whole : (double)value;

        Assert.Equal(expected, catalog.GetGameSettings(request.ToReadonly())["x"].AsString());
        Assert.Equal("own", catalog.Raw.Settings["x"].AsString());
    }
}
