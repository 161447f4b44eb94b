namespace Tharn.Meta;

/// <summary>Draws what the random shop offers, as any loot box is opened, but nobody gets it yet. Only money can be offered.</summary>
public sealed class RandomShopLootBoxOpenStrategy(IRandom rnd) : ILootBoxOpenStrategy
{
    public static readonly RandomShopLootBoxOpenStrategy Instance = new(SystemRandom.Instance);

    private readonly LootBoxDefaultOpenStrategy _usual = new(rnd);

    public LootBoxOpeningResultBlank CreateBlank(LootBox lootBox, ILootBoxOpenResolver resolver) =>
        new([], [], _usual.CreateBlank(lootBox, resolver).Money, []);
}

/// <summary>Lets money through; anything else in the shop's loot boxes is a mistake of their author.</summary>
public sealed class RandomShopLootBoxOpenResolver : ILootBoxOpenResolver
{
    public static readonly RandomShopLootBoxOpenResolver Instance = new();

    public LootBoxThingDecision Visit(LootBoxThingNothing thing) => throw Unexpected(thing);

    public LootBoxThingDecision Visit(LootBoxThingCurrency thing) => LootBoxThingDecision.Grant;

    public LootBoxThingDecision Visit(LootBoxThingItem thing) => throw Unexpected(thing);

    public LootBoxThingDecision Visit(LootBoxThingStackableItem thing) => throw Unexpected(thing);

    public LootBoxThingDecision Visit(LootBoxThingCustom thing) => throw Unexpected(thing);

    private static NotImplementedException Unexpected(ILootBoxThing thing) =>
        new($"The random shop sells no {thing.GetType().Name}");
}
