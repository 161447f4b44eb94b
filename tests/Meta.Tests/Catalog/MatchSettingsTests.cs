namespace Tharn.Meta.Tests;

public class MatchSettingsTests
{
    /// <summary>Groups from 0 and from 1000, leagues from 0 and from 50; each sets "x" to its bound.</summary>
    [Theory]
    [InlineData(false, "gear_score", 999.0, "0")]
    [InlineData(false, "gear_score", 1000.0, "1000")]
    [InlineData(false, "league_rating", 60, "own")]
    [InlineData(true, "league_rating", 60, "50")]
    [InlineData(true, "gear_score", 1000.0, "own")]
    public void UnlikePlayersPlayWithUnlikeSettings(bool byLeague, string setting, object value, string expected)
    {
        var catalog = TharnCatalog.Create(new TestCatalog()
            .Set("x", "own").Set("mm/use_league_based_settings", byLeague)
            .With("beginners", ("x", "0"))
            .Item("experts", "GearScoreGroup", ("GearScoreMin", 1000.0), ("x", "1000"))
            .With("bronze", ("x", "0"))
            .Item("silver", "league", ("rating", 50), ("ui_bonus_soft", 0), ("ui_bonus_hard", 0), ("x", "50"))
            .Raw());
        var match = new DetachedBundle { [setting] = value is int rating ? rating : (double)value }.ToReadonly();
        Assert.Equal(expected, catalog.GetGameSettings(match)["x"].AsString());
    }
}
