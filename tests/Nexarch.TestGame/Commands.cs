using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;

namespace Nexarch.TestGame;

/// <summary>Buys one item for gold.</summary>
public sealed record BuyCommand(string Item) : ICommand;

/// <summary>Takes another name.</summary>
public sealed record RenameCommand(string Name) : ICommand;

internal sealed class BuyCommandHandler(IInventory inventory, IWallet wallet) : CommandHandler<BuyCommand>
{
    protected override void Execute(BuyCommand command) =>
        inventory.BuyItem(ItemBlueprintId.ValueOf(command.Item), wallet, Game.Gold, out _);
}

internal sealed class RenameCommandHandler : CommandHandler<RenameCommand>
{
    protected override void Execute(RenameCommand command) => Player.Profile.Name = command.Name;
}
