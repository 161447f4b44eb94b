/*
 * Passes the slot number to PlayerRandomShop.Buy, which does the checks, the payment and the
 * marking, and gives it the analytics of this command.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Handlers
{
    /// <summary>Buys what one slot of the random shop offers.</summary>
    public sealed record BuyRandomShopSlotCommand(int SlotNumber) : ICommand;

    internal sealed class BuyRandomShopSlotHandler : TharnCommandHandlerWithAnalytics, ICommandHandler<BuyRandomShopSlotCommand>
    {
        protected override TharnAnalyticsTransaction AnalyticsTransaction { get; } = new("buy_random_shop_slot");

        public void Handle(ICommandContext context, BuyRandomShopSlotCommand command) =>
            Player.RandomShop.Buy(command.SlotNumber, Analytics);
    }
}

namespace Tharn.Meta.Commands
{
    public static partial class Command
    {
        /// <summary>
        /// Numbers run from 0 to 5; any other fails only when the command is handled.
        /// </summary>
        public static ICommand BuyRandomShopSlot(int slotNumber) => new Handlers.BuyRandomShopSlotCommand(slotNumber);
    }
}
