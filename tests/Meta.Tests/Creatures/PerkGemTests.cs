using Nexarch.Domain.Model.StackableItems;

namespace Tharn.Meta.Tests;

public sealed class PerkGemTests
{
    [Theory]
    [InlineData("gem_blue_3", true, PerkGemKind.Blue, 3)]
    [InlineData("GEM_Green_7", true, PerkGemKind.Green, 7)]
    [InlineData("gem_green", false, PerkGemKind.Red, 0)]
    [InlineData("gems_green_7", false, PerkGemKind.Red, 0)]
    public void AGemTellsItsKindAndSize(string id, bool isGem, PerkGemKind kind, int size)
    {
        var item = StackableItemId.ValueOf(id);
        Assert.Equal(isGem, PerkGemBag.TryDeconstructId(item, out var found, out var foundSize));
        Assert.Equal((kind, size), (found, foundSize));
        Assert.Equal(isGem, PerkGemBag.GemId(found, foundSize) == item);
    }
}
