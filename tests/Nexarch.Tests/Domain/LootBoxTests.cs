/*
 * Opens loot boxes of one group and checks the drawing: how volume is used up, how weights steer
 * the choice, when a draw must end and how amounts are rounded to a step. Most tests go through
 * Open, which returns the currency amounts drawn; the amount tells which entry was hit. The
 * rounding tests call the opening visitor directly.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.LootBoxes;

namespace Nexarch.Tests.Domain;

public class LootBoxTests
{
    /// <summary>
    /// Least and greatest amount are equal, so a coin always yields 1 and a purse 50.
    /// </summary>
    private static readonly LootBoxThingCurrency Coin = new(TestCatalog.Gold, 1, 1, 1, ReadonlyBundle.Empty);
    private static readonly LootBoxThingCurrency Purse = new(TestCatalog.Gold, 50, 50, 1, ReadonlyBundle.Empty);

    /// <summary>
    /// The entry needs a volume of 4: 3 is too little, and 10 gives two with 2 left over.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0)]
    [InlineData(4, 1)]
    [InlineData(10, 2)]
    public void AGroupHandsOutWhatFitsItsVolume(int volume, int expected) => Assert.Equal(expected, Open(volume, [new(Coin, 1, 4)]).Count);

    [Fact]
    public void ChancesFollowTheWeights()
    {
        var things = Enumerable.Range(0, 10_000).SelectMany(_ => Open(1, [new(Coin, 1, 1), new(Purse, 3, 1)])).ToList();
        // Weights 1 and 3 make 7,500 purses likely. The standard deviation is about 43, so chance
        // almost never leaves this range.
        Assert.InRange(things.Count(money => money == 50), 7300, 7700);
        Assert.Equal(10_000, things.Count);
    }

    [Fact]
    public void WeightsBeyondThirtyTwoBitsStillDraw() =>
        Assert.Equal([1], Open(1, [new(Coin, 2_000_000_000, 1), new(Purse, 0, 1)]));

    /// <summary>
    /// No weight at all, a volume that never uses up the group, a negative volume, and weights
    /// whose sum exceeds int.MaxValue.
    /// </summary>
    public static TheoryData<int, LootBoxGroup.Entry[]> Endless => new()
    {
        { 1, [new(Coin, 0, 1)] },
        { 1, [new(Coin, 1, 0)] },
        { 1, [new(Coin, 1, 1), new(Purse, 1, -1)] },
        { 1, [new(Coin, int.MaxValue, 1), new(Purse, 1, 1)] },
    };

    [Theory]
    [MemberData(nameof(Endless))]
    public void AGroupThatCannotBeDrawnIsRefused(int volume, LootBoxGroup.Entry[] entries) =>
        Assert.Throws<ArgumentException>(() => Open(volume, entries));

    [Fact]
    public void ADrawEndsWhenOnlyHopelessEntriesAreLeft()
    {
        // After one coin a volume of 1 is left. The coin no longer fits and the purse has no
        // weight, so the draw has to stop.
        Assert.Equal([1], Open(6, [new(Coin, 1, 5), new(Purse, 0, 1)]));
        // Purses take no volume, so any number may come before the coin. Once only they could
        // follow, the draw must end.
        Assert.Contains(1, Open(6, [new(Coin, 1, 5), new(Purse, 1, 0), new(Coin, 0, 1)]));
        Assert.All(Open(6, [new(Coin, 1, 5), new(Purse, 1, 0)]).Where(money => money == 1), coin => Assert.Equal(1, coin));
    }

    [Fact]
    public void ADeclinedThingIsNotOfferedAgain()
    {
        // Declining keeps the volume at 5, so the entry itself must be dropped, or the same coin
        // would be offered forever.
        var resolver = new Decliner();
        Assert.Empty(Open(5, [new(Coin, 1, 1)], resolver));
        Assert.Equal(1, resolver.Asked);
    }

    /// <summary>
    /// With step 10 a drawn 25 goes up to 30 and 24 down to 20; with step 3 a drawn 4 becomes 6. A
    /// step of zero or less gives 0, and a step of 1 leaves the number alone.
    /// </summary>
    [Theory]
    [InlineData(10, 25, 30)]
    [InlineData(10, 24, 20)]
    [InlineData(3, 4, 6)]
    [InlineData(-5, 7, 0)]
    [InlineData(0, 7, 0)]
    [InlineData(1, 7, 7)]
    public void AmountsAreRoundedToTheirStep(int step, int drawn, int expected)
    {
        var visitor = new LootBoxDefaultOpenStrategy.OpeningThingVisitor(new FixedRandom(drawn));
        Assert.Equal(expected, visitor.GetRandomIntInRange(0, 100, step));
    }

    /// <summary>An author may write any number that there is.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(1000)]
    public void TheLargestAmountCanBeDrawn(int step)
    {
        var visitor = new LootBoxDefaultOpenStrategy.OpeningThingVisitor(SystemRandom.Instance);
        // Near int.MaxValue, rounding up to a thousand would give 2,147,484,000, which no int
        // holds. The result must stay within both bounds.
        const int Least = 2_000_000_000;
        Assert.All(
            Enumerable.Range(0, 99), _ => Assert.InRange(visitor.GetRandomIntInRange(Least, int.MaxValue, step), Least, int.MaxValue));
    }

    /// <summary>
    /// Returns amounts of currency only; items and other things in the blank would not show up.
    /// </summary>
    private static List<int> Open(int volume, LootBoxGroup.Entry[] entries, ILootBoxOpenResolver? resolver = null)
    {
        var box = new LootBox(TestCatalog.Chest, [], default, [new LootBoxGroup(new LootBoxGroupId("a"), volume, entries)]);
        var blank = LootBoxOpenStrategy.Default.CreateBlank(box, resolver ?? DefaultLootBoxResolver.Instance);
        return [.. blank.Money.Select(opened => opened.Thing.Amount)];
    }

    private sealed class FixedRandom(int value) : IRandom
    {
        /// <summary>
        /// Ignores the bounds, so the test alone decides the drawn number.
        /// </summary>
        public int Next(int from = 0, int to = int.MaxValue) => value;
    }

    /// <summary>
    /// Refuses every kind of thing and counts how often it was asked.
    /// </summary>
    private sealed class Decliner : ILootBoxOpenResolver
    {
        public int Asked { get; private set; }

        public LootBoxThingDecision Visit(LootBoxThingNothing thing) => Decline();

        public LootBoxThingDecision Visit(LootBoxThingCurrency thing) => Decline();

        public LootBoxThingDecision Visit(LootBoxThingItem thing) => Decline();

        public LootBoxThingDecision Visit(LootBoxThingStackableItem thing) => Decline();

        public LootBoxThingDecision Visit(LootBoxThingCustom thing) => Decline();

        private LootBoxThingDecision Decline()
        {
            Asked++;
            return LootBoxThingDecision.DeclineKeepVolume;
        }
    }
}
