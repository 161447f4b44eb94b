namespace Nexarch.Domain.Model.LootBoxes;

/// <summary>The answer to one drawn thing.</summary>
public enum LootBoxThingDecision
{
    /// <summary>Grant nothing, but use up the cost.</summary>
    DeclineDecreaseVolume = 0,

    /// <summary>Grant nothing, keep the cost, and do not offer this thing again.</summary>
    DeclineKeepVolume = 1,

    Grant = 2,
}

/// <summary>Lets the game refuse things while a loot box is opened, such as what the player has already.</summary>
public interface ILootBoxOpenResolver : ILootBoxThingVisitor<LootBoxThingDecision>;

/// <summary>Refuses nothing.</summary>
public sealed class DefaultLootBoxResolver : ILootBoxOpenResolver
{
    public static readonly DefaultLootBoxResolver Instance = new();

    public LootBoxThingDecision Visit(LootBoxThingNothing thing) => LootBoxThingDecision.Grant;

    public LootBoxThingDecision Visit(LootBoxThingCurrency thing) => LootBoxThingDecision.Grant;

    public LootBoxThingDecision Visit(LootBoxThingItem thing) => LootBoxThingDecision.Grant;

    public LootBoxThingDecision Visit(LootBoxThingStackableItem thing) => LootBoxThingDecision.Grant;

    public LootBoxThingDecision Visit(LootBoxThingCustom thing) => LootBoxThingDecision.Grant;
}
