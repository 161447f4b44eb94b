/*
 * Defines the commands of the test game and the handlers that carry them out, with their services
 * taken through the constructors. Buying and renaming change the player at once, while sowing only
 * schedules a task, whose handler later grants the gold.
 */
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;

namespace Nexarch.TestGame;

/// <summary>Buys one item for gold.</summary>
public sealed record BuyCommand(string Item) : ICommand;

/// <summary>Takes another name.</summary>
public sealed record RenameCommand(string Name) : ICommand;

/// <summary>Sows what is harvested at once, by a task in the background.</summary>
public sealed record SowCommand : ICommand;

internal sealed class SowCommandHandler(ISchedule schedule) : CommandHandler<SowCommand>
{
    /// <summary>
    /// Grants nothing itself: the task is due without delay, but runs apart from this command.
    /// </summary>
    protected override void Execute(SowCommand command) =>
        schedule.ScheduleBackgroundTask(HarvestHandler.Task, ReadonlyBundle.Empty, TimeSpan.Zero);
}

/// <summary>Gives a thousand pieces of gold.</summary>
[TaskHandler("harvest")]
internal sealed class HarvestHandler(IWallet wallet) : ITaskHandler
{
    /// <summary>
    /// Has to be the same text as in the TaskHandler attribute above.
    /// </summary>
    public static readonly TaskId Task = TaskId.ValueOf("harvest");

    public void Handle(ITaskContext context, IReadonlyBundle parameters) => wallet.Grant(1000, Game.Gold, CurrencySource.Free, null);
}

internal sealed class BuyCommandHandler(IInventory inventory, IWallet wallet) : CommandHandler<BuyCommand>
{
    /// <summary>
    /// What BuyItem puts out is dropped.
    /// </summary>
    protected override void Execute(BuyCommand command) =>
        inventory.BuyItem(ItemBlueprintId.ValueOf(command.Item), wallet, Game.Gold, out _);
}

internal sealed class RenameCommandHandler : CommandHandler<RenameCommand>
{
    protected override void Execute(RenameCommand command) => Player.Profile.Name = command.Name;
}
