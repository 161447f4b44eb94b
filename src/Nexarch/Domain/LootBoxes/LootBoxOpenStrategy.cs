/*
 * Decides what a loot box contains, without granting anything. CreateBlank opens group after
 * group: OpenGroup draws an entry by weight, asks the resolver about it, and on a grant lets
 * OpeningThingVisitor turn it into goods with a drawn quantity. Volume and declined entries are
 * counted anew for each group. Entries and quantities are drawn from the same random source.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.LootBoxes.OpenedThing;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>Decides what comes out of a loot box.</summary>
public interface ILootBoxOpenStrategy
{
    LootBoxOpeningResultBlank CreateBlank(LootBox lootBox, ILootBoxOpenResolver resolver);
}

/// <summary>The strategy of everybody who has no own.</summary>
public static class LootBoxOpenStrategy
{
    public static readonly ILootBoxOpenStrategy Default = new LootBoxDefaultOpenStrategy(SystemRandom.Instance);
}

/// <summary>Draws by weight, group by group, until each group's volume is spent.</summary>
public sealed class LootBoxDefaultOpenStrategy(IRandom rnd) : ILootBoxOpenStrategy
{
    private const int Scale = 1000;

    private readonly OpeningThingVisitor _opening = new(rnd);

    public LootBoxOpeningResultBlank CreateBlank(LootBox lootBox, ILootBoxOpenResolver resolver)
    {
        Ensure.NotNull(lootBox, nameof(lootBox));
        Ensure.NotNull(resolver, nameof(resolver));
        return LootBoxOpeningResultBlank.Decompose(lootBox.Groups.SelectMany(group => OpenGroup(group, resolver)));
    }

    /// <summary>
    /// A granted entry stays in the draw and can come again. With volume 5 and entries costing 3
    /// and 2, drawing the 3 leaves 2, so only the other still fits; volume too small for any entry
    /// is left unspent.
    /// </summary>
    internal List<OpenedThing.OpenedThing> OpenGroup(LootBoxGroup group, ILootBoxOpenResolver resolver)
    {
        var opened = new List<OpenedThing.OpenedThing>();
        var declined = new HashSet<LootBoxGroup.Entry>();
        var volume = group.Volume;
        while (volume > 0)
        {
            // Rebuilt in each round, because the volume shrinks and entries get declined. An empty
            // list also passes the check below, so Draw always has something to choose from.
            var candidates = group.Entries
                .Where(entry => entry.Weight > 0 && entry.Cost <= volume && !declined.Contains(entry)).ToList();

            // Where all that is left costs nothing, the volume would last for ever: then the group is done.
            if (candidates.All(entry => entry.Cost == 0)) break;

            var entry = Draw(candidates);
            switch (entry.Thing.Accept(resolver))
            {
                case LootBoxThingDecision.Grant:
                    opened.AddRange(entry.Thing.Accept(_opening));
                    volume -= entry.Cost;
                    break;
                case LootBoxThingDecision.DeclineDecreaseVolume:
                    volume -= entry.Cost;
                    break;
                case LootBoxThingDecision.DeclineKeepVolume:
                    // Entries are records compared by value, so an equal entry of the group is out
                    // as well.
                    declined.Add(entry);
                    break;
                case var decision:
                    throw new ArgumentOutOfRangeException(null, $"Unexpected decision: {decision}");
            }
        }

        return opened;
    }

    /// <summary>
    /// Walks along the weights until the drawn number is used up. For weights 1 and 3 the number
    /// lies in 0 to 3999: 999 falls to -1 at the first entry, while 1500 leaves 500 there and falls
    /// below zero at the second.
    /// </summary>
    private LootBoxGroup.Entry Draw(List<LootBoxGroup.Entry> candidates)
    {
        var weights = candidates.Sum(entry => (long)entry.Weight);
        // Scaling is dropped where the total would no longer fit an int; the chances stay the
        // same.
        var scale = weights * Scale <= int.MaxValue ? Scale : 1;
        var left = rnd.Next(0, (int)(weights * scale));
        foreach (var entry in candidates)
        {
            left -= entry.Weight * scale;
            if (left < 0) return entry;
        }

        throw new InvalidOperationException("The random source left its range.");
    }

    /// <summary>Turns one drawn thing into as many goods as it stands for.</summary>
    internal sealed class OpeningThingVisitor(IRandom rnd) : ILootBoxThingVisitor<IEnumerable<OpenedThing.OpenedThing>>
    {
        public IEnumerable<OpenedThing.OpenedThing> Visit(LootBoxThingNothing thing) => [];

        public IEnumerable<OpenedThing.OpenedThing> Visit(LootBoxThingCurrency thing) =>
            [new OpenedMoneyThing(new Money(thing.Currency, GetRandomIntInRange(thing.MinAmount, thing.MaxAmount, thing.Step)), thing)];

        /// <summary>
        /// Gives one good per piece, as each becomes an item with its own id.
        /// </summary>
        public IEnumerable<OpenedThing.OpenedThing> Visit(LootBoxThingItem thing) =>
            Enumerable.Repeat(0, GetRandomIntInRange(thing.MinQuantity, thing.MaxQuantity, thing.Step))
                .Select(_ => new OpenedItemThing(thing.ItemId, thing));

        public IEnumerable<OpenedThing.OpenedThing> Visit(LootBoxThingStackableItem thing)
        {
            var quantity = GetRandomIntInRange(thing.MinQuantity, thing.MaxQuantity, thing.Step);
            return [new OpenedStackableItemThing(new StackableItemAmount(thing.ItemId, quantity), thing)];
        }

        public IEnumerable<OpenedThing.OpenedThing> Visit(LootBoxThingCustom thing)
        {
            var quantity = GetRandomIntInRange(thing.MinQuantity, thing.MaxQuantity, thing.Step);
            return [new OpenedCustomThing(new LootBoxOpeningResultBlank.Custom(thing.Name, quantity), thing)];
        }

        /// <summary>Draws between both ends and rounds to a multiple of the step, which may lead past an end.</summary>
        internal int GetRandomIntInRange(int min, int max, int step)
        {
            // A fixed amount is returned as it is, even if it is no multiple of the step.
            if (min == max) return min;

            // The source never gives its upper bound, and there is no number above the largest.
            var drawn = max < int.MaxValue ? rnd.Next(min, max + 1) : rnd.Next(min - 1, max) + 1;
            if (step is 0 or 1) return drawn * step;

            // With step 10, 14 has remainder 4 and becomes 10, while 15 becomes 20, even if the
            // maximum was 15. The product is a long, so that a result above the int range is
            // capped instead of wrapping round.
            var (quotient, remainder) = Math.DivRem(drawn, step);
            return (int)Math.Min(int.MaxValue, (long)step * (remainder < step / 2 ? quotient : quotient + 1));
        }
    }
}
