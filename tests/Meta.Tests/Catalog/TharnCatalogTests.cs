namespace Tharn.Meta.Tests;

public sealed class TharnCatalogTests
{
    [Fact]
    public void TheLeastContentIsACatalogThatCanBePlayed()
    {
        var catalog = TharnCatalog.CreateWithValidation(new TestCatalog().Raw(), validateOfferConditions: true);
        Assert.Equal("",
            string.Join(Environment.NewLine,
                catalog.Errors.Concat(PlayCheck.FindMistakes(catalog.Value.Raw)).Concat(PlayCheck.FindMistakes(catalog.Value))));
    }

    /// <summary>Even one that makes its parser throw doesn't hide the others.</summary>
    [Fact]
    public void MistakesOfAllPiecesAreReportedTogether()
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
                "- attr/gdpr_version: ", "- attr/squads/max_members: ", "Can't convert 'String' to 'Boolean'",
                "- attr/login_refresh_period_sec: ",
                "- player_name_valid_chars: Unexpected range expression: 'x'",
                "Both tharns must have the same base balance, but they have: alpha, beta",
            ],
            mistake => Assert.Contains(mistake, report));
    }
}
