namespace Tharn.Meta.Tests;

public sealed class SquadIdTests
{
    [Theory]
    [InlineData("ABC123", true)]
    [InlineData("abc123", false)]
    [InlineData("ABCD123", false)]
    [InlineData("ABC123\n", false)]
    [InlineData(null, false)]
    public void AnIdIsThreeLettersAndThreeDigits(string? id, bool expected) => Assert.Equal(expected, CustomSquadIdGenerator.IsValid(id));

    [Fact]
    public void IdsOfTheUsualLengthAreValidAsTyped()
    {
        var settings = new CatalogSquadSettingsProvider().Get(new TestCatalog(playable: false).Set("squads/connection_timeout", "2m")
            .Raw());
        Assert.True(CustomSquadIdGenerator.IsValid(settings.IdGenerator.Generate().Value.ToUpperInvariant()));
        Assert.Equal((6, TimeSpan.FromMinutes(2)), (settings.MaxMembers, settings.MemberConnectionTimeout));
    }
}
