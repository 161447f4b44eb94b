namespace Tharn.Meta.Tests;

public sealed class PlayerNameTests
{
    private readonly PlayerNameValidator _validator = new(PlayerNameValidCharsSettings.DefaultRanges);

    [Theory]
    [InlineData("ab", false, "Tharnab")]
    [InlineData("abc", true, "abc")]
    [InlineData("a.b.c", true, "a.b.c")]
    [InlineData("a..b.c", false, "a.b.c")]
    [InlineData("a.漢.b", false, "a.b")]
    [InlineData(" Ёлка.", false, "Ёлка")]
    [InlineData("漢字", false, "Tharn")]
    [InlineData("", false, "Tharn")]
    [InlineData("a2345678901234567890123", false, "a23456789012345678901")]
    [InlineData("a234567890123456789 .b", false, "a234567890123456789")]
    public void NamesAreJudgedAndMended(string name, bool isValid, string mended)
    {
        Assert.Equal((isValid, mended), (_validator.IsValid(name), _validator.MakeValid(name)));
        Assert.True(_validator.IsValid(mended));
    }

    [Theory]
    [InlineData("65-90,,97", "A-Z a-a", null)]
    [InlineData("90-65", null, "The range '90-65' ends before it starts.")]
    [InlineData("1-2-3", null, "Unexpected range expression: '1-2-3'")]
    [InlineData("70000", null, "Value 70000 can't be converted to char")]
    public void ACatalogMayAllowOtherCharacters(string setting, string? ranges, string? mistake)
    {
        var parsed = PlayerNameValidCharsSettings.Parse(new TestCatalog(playable: false).Set("player_name_valid_chars", setting).Raw());
        Assert.Equal(mistake, parsed.Errors.FirstOrDefault()?.ErrorMessage);
        if (ranges is not null) Assert.Equal(ranges, string.Join(" ", parsed.Value.Select(range => $"{range.From}-{range.To}")));
    }
}
