using Nexarch.Sandbox;

namespace Tharn.Meta.Handlers.Details
{
    /// <summary>Puts a weapon detail that the player has on a creature.</summary>
    public sealed record InstallWeaponDetailCommand(int DetailItemId, int TharnItemId) : ICommand;

    /// <summary>Puts an armour detail that the player has on a creature.</summary>
    public sealed record InstallArmorDetailCommand(int DetailItemId, int TharnItemId) : ICommand;

    internal sealed class InstallWeaponDetailCommandHandler : InstallDetailCommandHandler<InstallWeaponDetailCommand>
    {
        protected override void Execute(InstallWeaponDetailCommand command) =>
            Install(command.DetailItemId, command.TharnItemId, Inventory.GetWeaponDetail, tharn => tharn.WeaponSlots);
    }

    internal sealed class InstallArmorDetailCommandHandler : InstallDetailCommandHandler<InstallArmorDetailCommand>
    {
        protected override void Execute(InstallArmorDetailCommand command) =>
            Install(command.DetailItemId, command.TharnItemId, Inventory.GetArmorDetail, tharn => tharn.ArmorSlots);
    }

    internal abstract class InstallDetailCommandHandler<TCommand> : TharnCommandHandler<TCommand>
        where TCommand : ICommand
    {
        /// <summary>Takes the detail from no other creature.</summary>
        protected void Install<TBlueprint>(
            int detailItemId,
            int tharnItemId,
            Func<ItemId, Detail<TBlueprint>> find,
            Func<Tharn, IReadOnlyList<DetailSlot<TBlueprint>>> slotsOf)
            where TBlueprint : class, IDetailBlueprint
        {
            var detailId = ItemId.ValueOf(Ensure.Positive(detailItemId, "DetailItemId"));
            var tharnId = ItemId.ValueOf(Ensure.Positive(tharnItemId, "TharnItemId"));
            var detail = find(detailId);
            var holder = Inventory.FindAllTharn().FirstOrDefault(tharn =>
                tharn.Id != tharnId
                && slotsOf(tharn).Any(slot => slot.TryGetDetail().TryGetValue(out var installed) && installed.Id == detailId));
            if (holder is not null)
            {
                throw new TharnException(
                    $"Detail already installed to other tharn: detail item id={detailId}, tharn item id={holder.Id}");
            }

            var target = Inventory.GetTharn(tharnId);
            if (!detail.IsCanBeEquippedOn(target, Player))
                throw new TharnException($"Detail can't be equipped yet: detail item id={detailId}, tharn item id={tharnId}");

            detail.InstallTo(target);
        }
    }
}

namespace Tharn.Meta.Commands
{
    using Handlers.Details;

    public static partial class Command
    {
        public static partial class Details
        {
            public static ICommand InstallWeaponDetail(ItemId detailId, ItemId tharnId) =>
                new InstallWeaponDetailCommand(detailId.Value, tharnId.Value);

            public static ICommand InstallArmorDetail(ItemId detailId, ItemId tharnId) =>
                new InstallArmorDetailCommand(detailId.Value, tharnId.Value);
        }
    }
}
