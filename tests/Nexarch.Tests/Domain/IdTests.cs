/*
 * Checks how ids compare, which texts they refuse, and how the instances behind them are shared.
 * Text ids differ in whether letter case counts, and the interner that shares instances is bounded
 * in entries and text length.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Squads;
using Nexarch.Sandbox;

namespace Nexarch.Tests.Domain;

public class IdTests
{
    [Fact]
    public void LetterCaseAndBlanksCountWhereTheyShould()
    {
        Assert.Equal(new SquadId("Ab"), new SquadId("aB"));
        Assert.NotEqual(new TicketId("Ab"), new TicketId("aB"));
        // Only trailing blanks are cut; the leading one belongs to the id.
        Assert.Equal(" Ab", new PlayerId(" Ab  ").Value);
        Assert.Equal(Currency.ValueOf("Gold"), new Currency("gold"));
        Assert.Equal(ItemBlueprintId.ValueOf("Sword"), ItemBlueprintId.Unsafe("sword"));
        // The same text in another id type is not equal. The cast picks Equals(object).
        Assert.False(new Tag("a").Equals((object)new ProductId("a")));
    }

    [Theory]
    [InlineData("")]
    [InlineData("  ")]
    [InlineData(null)]
    public void ABlankTextIsNoId(string? text)
    {
        Assert.Throws<ArgumentException>(() => Tag.ValueOf(text!));
        Assert.Throws<ArgumentException>(() => new PlayerId(text!));
        Assert.Throws<ArgumentException>(() => Currency.ValueOf(text!));
    }

    [Fact]
    public void TextsFromOutsideCannotFillTheMemory()
    {
        // The counter marks each creation. 'a' and 'b' fill the limit of 2, so 'c' is made anew on
        // every call, while 'a' stays the first one made.
        var made = 0;
        var interner = new Interner<string>(text => $"{++made}:{text}", limit: 2);
        Assert.Same(interner.Get("a"), interner.Get("a"));
        interner.Get("b");
        Assert.NotSame(interner.Get("c"), interner.Get("c"));
        Assert.Equal("1:a", interner.Get("a"));

        // One character too long to be kept, even with room left. The factory copies the text, as
        // returning it unchanged would give the same instance twice.
        var letter = new string('a', Interner<string>.MaxLength + 1);
        var empty = new Interner<string>(text => new string(text));
        Assert.NotSame(empty.Get(letter), empty.Get(letter));
    }

    [Fact]
    public void NumbersCountUpFromZero()
    {
        Assert.Same(ItemId.ValueOf(9999), ItemId.ValueOf(9999));
        Assert.Equal(ItemId.ValueOf(10_000), ItemId.ValueOf(9999).Next());
        Assert.Throws<UnmetConditionException>(() => ItemId.ValueOf(-1));
        Assert.True(PlayerDataVersion.Initial.Next() < PlayerDataVersion.ProtectedPersonalData);
    }
}
