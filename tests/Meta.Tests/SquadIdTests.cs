/*
 * Fixes the form of a squad id, three capital letters and three digits, and how one is found in a
 * message pasted by a friend. `IsValid` is strict, while `FindIn` forgives case and surrounding
 * text.
 */
namespace Tharn.Meta.Tests;

public sealed class SquadIdTests
{
    /// <summary>
    /// The trailing newline has a row because `$` in a .NET regex also matches before a final one.
    /// </summary>
    [Theory]
    [InlineData("ABC123", true)]
    [InlineData("abc123", false)]
    [InlineData("ABCD123", false)]
    [InlineData("ABC123\n", false)]
    [InlineData(null, false)]
    public void AnIdIsThreeLettersAndThreeDigits(string? id, bool expected) => Assert.Equal(expected, CustomSquadIdGenerator.IsValid(id));

    /// <summary>
    /// A no-break space may split the id, but a longer run such as ABCD1234 yields none.
    /// </summary>
    [Theory]
    [InlineData("Join my squad with the code KRT482 https://play.example.org/7", "KRT482")]
    [InlineData("Komm in meinen Trupp mit dem Code KRT482", "KRT482")]
    [InlineData("> krt482.\n", "KRT482")]
    [InlineData("it's krt\u00A0482", "KRT482")]
    [InlineData("Bring all 100 friends: KRT482", "KRT482")]
    [InlineData("Join my squad, 123", null)]
    [InlineData("order ABCD1234", null)]
    public void AnIdIsFoundInWhatAFriendHasWritten(string invitation, string? expected) =>
        Assert.Equal(expected, CustomSquadIdGenerator.FindIn(invitation));

    [Fact]
    public void IdsOfTheUsualLengthAreValidAsTyped()
    {
        var settings = new CatalogSquadSettingsProvider().Get(new TestCatalog(playable: false).Set("squads/connection_timeout", "2m")
            .Raw());
        // Upper case is needed first, as `IsValid` refuses small letters.
        Assert.True(CustomSquadIdGenerator.IsValid(settings.IdGenerator.Generate().Value.ToUpperInvariant()));
        Assert.Equal((6, TimeSpan.FromMinutes(2)), (settings.MaxMembers, settings.MemberConnectionTimeout));
    }
}
