using Nexarch.Common;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;

namespace Nexarch.Sandbox;

// Rules of a game that apply whatever the operation is. The engine makes a new hook for every call and sets it up like a handler.

/// <summary>Runs before the handler of an operation, when due tasks have run.</summary>
public interface IBeforeCommandExecuteHook
{
    void Execute();
}

/// <summary>Runs after the handler of an operation.</summary>
public interface IAfterCommandExecuteHook
{
    void Execute();
}

/// <summary>Hears of every item that a handler adds, with the loot box content that it came from, if it came from one.</summary>
public interface IAfterItemAddedToInventoryHook
{
    void Execute(IItem item, Option<LootBoxThingItem> lootBoxSource);
}

/// <summary>Grants loot box contents that only the game understands, and returns what it granted, or null for those of others.</summary>
public interface ICustomThingAddsToInventoryHook
{
    IReadOnlyCollection<object>? Execute(string customThingName, int quantity);
}
