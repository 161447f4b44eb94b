/*
 * Buys a creature through Inventory.BuyTharn and, when a slot number came along, puts it into the
 * drop team. The factories flatten an Option and a Currency into a nullable number and a name, and
 * the handler turns them back into typed values.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Buys a creature, and takes it into the drop team if a slot is given.</summary>
/// <param name="Currency">Null for the price that the shop shows.</param>
public sealed record BuyTharnCommand(string TharnId, int? SlotNumber, string? Currency) : ICommand;

public static partial class Command
{
    public static ICommand BuyTharn(string tharnId, Option<int> slotNumber) => BuyTharn(tharnId, slotNumber, null);

    /// <summary>
    /// A blank creature id is refused here, before a command exists; an empty slot option becomes
    /// null.
    /// </summary>
    public static ICommand BuyTharn(string tharnId, Option<int> slotNumber, Currency? currency) => new BuyTharnCommand(
        Ensure.NotBlank(tharnId, nameof(tharnId)), slotNumber.TryGetValue(out var number) ? number : null, currency?.Name);
}

internal sealed class BuyTharnCommandHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<BuyTharnCommand>
{
    protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("buy_tharn");

    public void Handle(ICommandContext context, BuyTharnCommand command)
    {
        // A blank currency name counts like null, since the record can also be built without the
        // factories.
        var tharn = Inventory.BuyTharn(
            ItemBlueprintId.ValueOf(command.TharnId),
            Player.Experiments,
            Profile.Progression,
            Wallet,
            Analytics,
            string.IsNullOrWhiteSpace(command.Currency) ? null : Currency.ValueOf(command.Currency));
        // This has to follow the purchase, because the slot takes the id of the new creature.
        if (command.SlotNumber is { } slot) DropTeam.InstallTharnToSlot(slot, tharn.Id);
    }
}
